namespace Engine;

/// <summary>One playback of a clip. The game's thread starts and ends it, the sound device's thread mixes it.</summary>
sealed class ClipPlayback(AudioSource source, AudioClip clip)
{
    const float UnknownVolume = -1;

    /// <summary>The samples; null until they are loaded, and again after the end.</summary>
    SoundWave? wave;

    /// <summary>The number of samples that were already played. It isn't a whole number if the pitch was changed.</summary>
    double position;

    /// <summary>The volume at the end of the last buffer.</summary>
    float currentVolume = UnknownVolume;
    float volumeShare = 1;
    volatile bool isFadingOut, hasPlayedToEnd;

    public AudioSource Source => source;

    AudioClip Clip => clip;

    /// <summary>False as long as the sound plays without a sound device.</summary>
    public bool IsInMixer { get; set; }

    /// <summary>Returns the samples and removes them from this object, so that they can be freed. The audio source may refer to this object long after the
    /// sound has ended.</summary>
    public SoundWave? RemoveAndReturnWave()
    {
        var removedWave = wave;
        wave = null;
        return removedWave;
    }

    public bool HasEnded => hasPlayedToEnd || isFadingOut;

    /// <summary>Ends the playback. The sound fades out within the next buffer, so that there is no click.</summary>
    public void FadeOut() => isFadingOut = true;

    /// <summary>Divides the volume among playbacks that start the same clip at the same moment. Ten coins that fall together are then as loud as one.</summary>
    public void SplitVolumeAmongSameClip(List<ClipPlayback> allPlaybacks)
    {
        var hasBegun = position > 0;
        if (hasBegun || source.IsLooping)
            return;

        var sameCount = 0;
        foreach (var other in allPlaybacks)
            if (other.StartsTogetherWith(this))
                sameCount++;
        // the count is 0 if this playback was stopped before it was heard
        volumeShare = 1f / Math.Max(1, sameCount);
    }

    bool StartsTogetherWith(ClipPlayback other)
    {
        var isStarting = position == 0 && !HasEnded;
        return isStarting && Clip == other.Clip && Source.PitchFactor == other.Source.PitchFactor;
    }

    /// <summary>Moves the playback forward without producing any sound.</summary>
    public void AdvanceSilently(float seconds)
    {
        position += seconds * source.PitchFactor * SoundWave.SampleRate;
        if (!source.IsLooping && position >= clip.Seconds * SoundWave.SampleRate)
            hasPlayedToEnd = true;
    }

    /// <summary>Adds the next samples to a buffer, left and right alternating. Returns false when the playback has ended.</summary>
    /// <param name="volumeFactor">Is multiplied with the volume of the source.</param>
    public bool Mix(Span<float> buffer, float volumeFactor)
    {
        if (hasPlayedToEnd)
            return false;

        // the clip may still be loading
        wave ??= clip.Wave;
        if (wave is null)
            return !HasEnded;

        var targetVolume = isFadingOut ? 0 : Math.Max(source.Volume, 0) * volumeFactor * volumeShare;
        var hasMoreSamples = AddSamples(buffer, wave, GetStartVolume(targetVolume), targetVolume);
        currentVolume = targetVolume;
        if (!hasMoreSamples)
            hasPlayedToEnd = true;

        // a sound that fades out is silent after this buffer
        return !HasEnded;
    }

    /// <summary>Returns the volume with which the next buffer begins. It changes gradually to the target volume, so that there is no click.</summary>
    float GetStartVolume(float targetVolume)
    {
        if (currentVolume != UnknownVolume)
            return currentVolume;

        // a sound that isn't heard from its start fades in
        return position > 0 ? 0 : targetVolume;
    }

    /// <summary>Adds samples to the whole buffer, while the volume changes gradually. Returns false if the sound ends before.</summary>
    bool AddSamples(Span<float> buffer, SoundWave sound, float startVolume, float targetVolume)
    {
        var (samples, channels) = sound;
        // a sound with one channel is the same on both sides
        var rightChannel = channels - 1;
        var sampleCount = sound.SamplesPerChannel;
        var isLooping = source.IsLooping && sampleCount > 0;
        var speed = Math.Max(source.PitchFactor, 0);
        var volume = startVolume;
        var volumeChange = (targetVolume - startVolume) / (buffer.Length / 2);

        for (var index = 0; index < buffer.Length; index += 2)
        {
            if (position >= sampleCount)
            {
                if (!isLooping)
                    return false;
                position %= sampleCount;
            }

            // the position can be between two samples, so both are mixed
            var current = (int)position;
            var next = current + 1;
            if (next == sampleCount)
                next = isLooping ? 0 : current;
            var fraction = (float)(position - current);
            var left = Maths.Lerp(samples[current * channels], samples[next * channels], fraction);
            var right = Maths.Lerp(samples[current * channels + rightChannel], samples[next * channels + rightChannel], fraction);

            volume += volumeChange;
            buffer[index] += volume * left;
            buffer[index + 1] += volume * right;
            position += speed;
        }

        return true;
    }
}
