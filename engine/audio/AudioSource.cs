namespace Engine;

/// <summary>A component that plays one clip at a time, always from its start. The clip stops when this component or its object is switched off.</summary>
public sealed class AudioSource : Component
{
    public const int NormalStopPriority = 128;

    /// <summary>The last sound that this component has started; null if it was stopped.</summary>
    ClipPlayback? playback;

    /// <summary>The clip that <see cref="Play"/> starts. Changing it doesn't affect a sound that already plays.</summary>
    public AudioClip? Clip { get; set; }

    /// <summary>The volume, from 0 (silent) to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>The playback speed, which also changes the pitch: 2 is twice as fast and an octave higher.</summary>
    public float PitchFactor { get; set; } = 1;

    /// <summary>The priority of this source's sounds. If more than <see cref="AudioMixer.MaxPlayingSounds"/> sounds play, the sound with the highest number is
    /// stopped.</summary>
    public int StopPriority { get; set; } = NormalStopPriority;

    public bool IsLooping { get; set; }

    /// <summary>The mixer channel whose volume applies to this source, in addition to the master volume. Null for none.</summary>
    public string? MixerChannel { get; set; }

    /// <summary>True if the master volume doesn't apply to this source.</summary>
    public bool IgnoresMasterVolume { get; set; }

    public bool IsPlaying => playback is { HasEnded: false };

    AudioMixer Mixer => World.Audio;

    /// <summary>Stops the current sound and starts <see cref="Clip"/>, if it is set.</summary>
    public void Play()
    {
        Stop();
        if (Clip is null || !IsActiveAndEnabled)
            return;

        playback = new ClipPlayback(this, Clip);
        Mixer.Add(playback);
    }

    public void Stop()
    {
        playback?.FadeOut();
        playback = null;
    }

    protected internal override void OnStep()
    {
        if (playback is null || playback.HasEnded)
            return;

        if (!Mixer.HasOutputDevice)
            playback.AdvanceSilently(GameTime.StepSeconds);
        // a sound device has appeared while the sound plays
        else if (!playback.IsInMixer)
            Mixer.Add(playback);
    }

    protected internal override void OnDisabled() => Stop();
}
