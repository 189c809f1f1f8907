namespace Tools.Sounds;

/// <summary>A note that is to be played. Its frequency can slide from one to another.</summary>
/// <param name="StartSeconds">When it starts, in seconds.</param>
/// <param name="StereoPosition">From -1 (left) to 1 (right).</param>
readonly record struct InstrumentNote(Instrument Instrument, float StartSeconds, float Seconds, float StartFrequency,
    float EndFrequency, float Volume, float StereoPosition, float? AttackSeconds = null);
