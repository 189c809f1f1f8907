namespace Tools.Sounds;

/// <summary>Something to be played: when, for how many seconds, and from which to which frequency.</summary>
readonly record struct Note(Instrument Instrument, float At, float Seconds, float From, float To, float Volume, float Side, float? Attack = null);
