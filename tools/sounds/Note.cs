namespace Tools.Sounds;

/// <summary>A note that is to be played. Its frequency can slide from one to another.</summary>
/// <param name="At">When it starts, in seconds.</param>
/// <param name="Side">From -1 (left) to 1 (right).</param>
readonly record struct Note(Instrument Instrument, float At, float Seconds, float From, float To, float Volume, float Side, float? Attack = null);
