namespace Tools.Sounds;

/// <summary>One overtone: how far above the note it lies, how loud it is, after how many seconds it is gone (0: it stays),
/// and whether it is rushing air instead of a tone.</summary>
readonly record struct Overtone(float Ratio, float Volume, float Decay, bool IsAir);

/// <summary>What a note sounds like.</summary>
sealed record Instrument(string Name)
{
    public List<Overtone> Overtones { get; } = [];

    /// <summary>Seconds until a note is there.</summary>
    public float Attack { get; set; } = 0.004f;

    /// <summary>Seconds until a note that ends is gone.</summary>
    public float Release { get; set; } = 0.06f;

    /// <summary>Cents by which two copies of each note lie apart.</summary>
    public float Chorus { get; set; }

    /// <summary>Cents by which a held note sways.</summary>
    public float Vibrato { get; set; }

    /// <summary>Octaves that rushing air covers.</summary>
    public float Air { get; set; } = 1.5f;

    /// <summary>The pitch of "x": for drums and the like, which have just one.</summary>
    public string Own { get; set; } = "";

    /// <summary>Notes end when they are let go, instead of ringing on.</summary>
    public bool IsDamped { get; set; }

    /// <summary>The frequency that fades as the overtones say.</summary>
    public float Middle { get; set; } = 523;

    /// <summary>How much longer than the middle a note rings: high ones are gone sooner.</summary>
    public float Stretch(float frequency) => MathF.Pow(Middle / frequency, 0.4f);

    /// <summary>Seconds that a note in the middle sounds by itself; 0 when it lasts as long as it is held.</summary>
    public float Ring => Overtones.Exists(static one => one.Decay == 0) ? 0 : Overtones.Max(static one => one.Decay);
}
