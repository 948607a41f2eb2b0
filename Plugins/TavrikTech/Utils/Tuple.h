#pragma once

/// Two to five values. One with more of them also is one with fewer.
template <class... Items>
struct Tuple;

template <class T1, class T2>
struct Tuple<T1, T2> {
    T1 Item1;
    T2 Item2;
};
template <class T1, class T2, class T3>
struct Tuple<T1, T2, T3> : Tuple<T1, T2> {
    T3 Item3;
};
template <class T1, class T2, class T3, class T4>
struct Tuple<T1, T2, T3, T4> : Tuple<T1, T2, T3> {
    T4 Item4;
};
template <class T1, class T2, class T3, class T4, class T5>
struct Tuple<T1, T2, T3, T4, T5> : Tuple<T1, T2, T3, T4> {
    T5 Item5;
};

template <class... Items>
Tuple(Items...) -> Tuple<Items...>;
