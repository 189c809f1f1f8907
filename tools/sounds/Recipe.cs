namespace Tools.Sounds;

/// <summary>One sound or piece of music: what it is played for, and its notes.</summary>
sealed record Recipe(string Name, string[] Uses, bool IsMusic)
{
    public List<Note> Notes { get; } = [];

    /// <summary>Decibels above or below what all sounds have.</summary>
    public float Loudness { get; set; }

    /// <summary>How much of the room is heard.</summary>
    public float Room { get; set; }

    /// <summary>Heard from two sides, as music is and whatever sounds in a room.</summary>
    public bool IsWide => IsMusic || Room > 0;

    /// <summary>Seconds after which it begins again without a seam; 0 for a sound that ends.</summary>
    public float Loop { get; set; }
}
