namespace Tools.Sounds;

/// <summary>An overtone of an instrument.</summary>
/// <param name="FrequencyRatio">Its frequency divided by that of the note.</param>
/// <param name="DecaySeconds">Seconds until it has faded away; 0 if it lasts as long as the note.</param>
/// <param name="IsNoise">True if it is noise, like rushing air, instead of a tone.</param>
readonly record struct Overtone(float FrequencyRatio, float Volume, float DecaySeconds, bool IsNoise);

/// <summary>The sound of an instrument's notes.</summary>
sealed record Instrument(string Name)
{
    public List<Overtone> Overtones { get; } = [];

    /// <summary>Seconds until a note has reached its full volume.</summary>
    public float AttackSeconds { get; set; } = 0.004f;

    /// <summary>Seconds until a note has faded away after its end.</summary>
    public float ReleaseSeconds { get; set; } = 0.06f;

    /// <summary>If this is above 0, each note is played twice, with this difference in pitch, in cents.</summary>
    public float ChorusDetuneCents { get; set; }

    /// <summary>How far the pitch of a held note moves up and down, in cents.</summary>
    public float VibratoDepthCents { get; set; }

    /// <summary>The width of the frequency band, in octaves, for overtones that consist of noise instead of a tone.</summary>
    public float NoiseOctaves { get; set; } = 1.5f;

    /// <summary>The pitch of the note "x", for drums and other instruments that have only one.</summary>
    public string SinglePitch { get; set; } = "";

    /// <summary>True if notes end when they are released, instead of ringing on.</summary>
    public bool IsDamped { get; set; }

    /// <summary>The frequency for which the decay times of the overtones are given.</summary>
    public float ReferenceFrequency { get; set; } = 523;

    /// <summary>Returns how much longer a note rings than one at <see cref="ReferenceFrequency"/>. The factor is below 1 for higher notes, because they fade
    /// sooner.</summary>
    public float GetRingFactor(float frequency) => MathF.Pow(ReferenceFrequency / frequency, 0.4f);

    /// <summary>Seconds that a note at <see cref="ReferenceFrequency"/> rings; 0 if it lasts as long as it is held.</summary>
    public float RingSeconds => Overtones.Exists(static one => one.DecaySeconds == 0) ? 0 : Overtones.Max(static one => one.DecaySeconds);
}
