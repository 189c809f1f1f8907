namespace Engine;

/// <summary>One playing of a clip. The game starts and ends it; the thread of the sound device mixes it.</summary>
sealed class Voice(AudioSource source, AudioClip clip)
{
    Wave? wave;
    double position;
    float loudness = -1, share = 1;
    volatile bool isEnding, isOver;

    public AudioSource Source => source;

    /// <summary>Lets go of what it has played; its source may keep it for long.</summary>
    public Wave? TakeWave()
    {
        var heard = wave;
        wave = null;
        return heard;
    }

    public bool IsOver => isOver || isEnding;

    /// <summary>It fades within the next piece, so that nothing clicks.</summary>
    public void End() => isEnding = true;

    /// <summary>Ten coins that fall at one moment would sound like a single one, ten times as loud: they share its loudness.</summary>
    public void ShareWith(List<Voice> others)
    {
        if (position == 0 && !source.IsLooping)
            share = 1f / Math.Max(1, others.Count(one => one.Begins(clip, source.Pitch)));
    }

    bool Begins(AudioClip sound, float pitch) => position == 0 && !IsOver && clip == sound && source.Pitch == pitch;

    /// <summary>Goes on unheard.</summary>
    public void Skip(float seconds)
    {
        position += seconds * source.Pitch * Wave.Rate;
        if (!source.IsLooping && position >= clip.Seconds * Wave.Rate)
            isOver = true;
    }

    /// <summary>Adds its next samples to a piece of left and right ones; false when it has ended.</summary>
    public bool Mix(Span<float> piece, float channelVolume)
    {
        if (isOver || (wave ??= clip.Wave) is not { } heard)
            return !IsOver;
        var length = heard.Length;
        if (length == 0)
        {
            isOver = true;
            return false;
        }
        var target = isEnding ? 0 : Math.Max(source.Volume, 0) * channelVolume * share;
        var from = loudness < 0 ? target : loudness;
        var change = (target - from) / (piece.Length / 2);
        var (step, isLooping, right) = (Math.Max(source.Pitch, 0), source.IsLooping, heard.Channels - 1);
        var samples = heard.Samples;
        for (var at = 0; at < piece.Length; at += 2)
        {
            if (position >= length)
            {
                if (!isLooping)
                {
                    isOver = true;
                    return false;
                }
                position %= length;
            }
            var before = (int)position;
            var after = before + 1 < length ? before + 1 : isLooping ? 0 : before;
            var share = (float)(position - before);
            var (a, b) = (before * heard.Channels, after * heard.Channels);
            from += change;
            piece[at] += from * (samples[a] + (samples[b] - samples[a]) * share);
            piece[at + 1] += from * (samples[a + right] + (samples[b + right] - samples[a + right]) * share);
            position += step;
        }
        loudness = target;
        return !isEnding;
    }
}
