namespace Engine;

/// <summary>One playback of a clip. The game's thread starts and ends it, the sound device's thread mixes it.</summary>
sealed class ClipPlayback(AudioSource source, AudioClip clip)
{
    SoundWave? wave;
    double position;
    float currentVolume = -1, volumeShare = 1;
    volatile bool isEnding, isOver;

    public AudioSource Source => source;

    /// <summary>False as long as the sound plays without a sound device.</summary>
    public bool IsInMixer { get; set; }

    /// <summary>Returns the samples and removes them from this object, so that they can be freed. The audio source may refer to this object long after the
    /// sound has ended.</summary>
    public SoundWave? RemoveAndReturnWave()
    {
        var heard = wave;
        wave = null;
        return heard;
    }

    public bool HasEnded => isOver || isEnding;

    /// <summary>Ends the playback. The sound fades out within the next buffer, so that there is no click.</summary>
    public void FadeOut() => isEnding = true;

    /// <summary>Divides the volume among playbacks that start the same clip at the same moment. Ten coins that fall together are then as loud as one.</summary>
    public void SplitVolumeAmongSameClip(List<ClipPlayback> allPlaybacks)
    {
        if (position == 0 && !source.IsLooping)
            volumeShare = 1f / Math.Max(1, allPlaybacks.Count(one => one.StartsTogetherWith(clip, source.PitchFactor)));
    }

    bool StartsTogetherWith(AudioClip sound, float pitchFactor) => position == 0 && !HasEnded && clip == sound && source.PitchFactor == pitchFactor;

    /// <summary>Moves the playback forward without producing any sound.</summary>
    public void AdvanceSilently(float seconds)
    {
        position += seconds * source.PitchFactor * SoundWave.SampleRate;
        if (!source.IsLooping && position >= clip.Seconds * SoundWave.SampleRate)
            isOver = true;
    }

    /// <summary>Adds the next samples to a buffer, left and right alternating. Returns false when the playback has ended.</summary>
    public bool Mix(Span<float> buffer, float channelVolume)
    {
        if (isOver || (wave ??= clip.Wave) is not { } heard)
            return !HasEnded;

        var length = heard.SamplesPerChannel;
        if (length == 0)
        {
            isOver = true;
            return false;
        }

        var target = isEnding ? 0 : Math.Max(source.Volume, 0) * channelVolume * volumeShare;

        // a sound that isn't heard from its start fades in, so that there is no click
        var from = currentVolume >= 0 ? currentVolume : position > 0 ? 0 : target;
        var change = (target - from) / (buffer.Length / 2);
        var step = Math.Max(source.PitchFactor, 0);
        var isLooping = source.IsLooping;
        var right = heard.Channels - 1;
        var samples = heard.Samples;
        for (var at = 0; at < buffer.Length; at += 2)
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
            var fraction = (float)(position - before);
            var a = before * heard.Channels;
            var b = after * heard.Channels;
            from += change;
            buffer[at] += from * (samples[a] + (samples[b] - samples[a]) * fraction);
            buffer[at + 1] += from * (samples[a + right] + (samples[b + right] - samples[a + right]) * fraction);
            position += step;
        }

        currentVolume = target;
        return !isEnding;
    }
}
