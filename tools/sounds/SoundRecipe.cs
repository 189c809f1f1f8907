namespace Tools.Sounds;

/// <summary>The recipe of a sound or a piece of music: the names under which the game plays it, and its notes.</summary>
sealed record SoundRecipe(string Name, string[] GameNames, bool IsMusic)
{
    public List<InstrumentNote> Notes { get; } = [];

    /// <summary>How much louder this sound is than other sounds, in decibels; below 0 it is softer.</summary>
    public float DecibelsAboveNormalLoudness { get; set; }

    /// <summary>The volume of the room's echo; 0 for none.</summary>
    public float EchoVolumeFactor { get; set; }

    /// <summary>True for stereo: music, and sounds with the echo of a room.</summary>
    public bool IsStereo => IsMusic || EchoVolumeFactor > 0;

    /// <summary>Seconds after which the sound repeats without a gap; 0 for a sound that ends.</summary>
    public float LoopLengthSeconds { get; set; }
}
