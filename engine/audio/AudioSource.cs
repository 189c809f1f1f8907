namespace Engine;

/// <summary>Plays one clip at a time, from its start; falls silent when it stops working.</summary>
public sealed class AudioSource : Component
{
    public const int NormalPriority = 128;

    Voice? voice;

    /// <summary>What <see cref="Play"/> will play; what sounds already is not changed by it.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>How fast and high it plays: 2 is an octave up.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Of too many sounds, those with the highest numbers fall silent.</summary>
    public int Priority { get; set; } = NormalPriority;

    /// <summary>Begins again at the end of the clip.</summary>
    public bool IsLooping { get; set; }

    /// <summary>The mixer's volume that it goes through, besides the master volume.</summary>
    public string? Channel { get; set; }

    /// <summary>It is heard however low the master volume is.</summary>
    public bool IgnoresMaster { get; set; }

    public bool IsPlaying => voice is { IsOver: false };

    AudioMixer Mixer => World.Audio;

    /// <summary>Starts the clip in place of what it played; without one it only falls silent.</summary>
    public void Play()
    {
        Stop();
        if (Clip is not null && IsActiveAndEnabled)
            Mixer.Add(voice = new Voice(this, Clip));
    }

    public void Stop()
    {
        voice?.End();
        voice = null;
    }

    protected internal override void OnStep()
    {
        if (!Mixer.IsHeard && IsPlaying)
            voice!.Skip(GameTime.StepLength);
    }

    protected internal override void OnDisabled() => Stop();
}
