// The lower rooms, whole and without the rest of the client: this links only while none of them calls up.
int main() {}
