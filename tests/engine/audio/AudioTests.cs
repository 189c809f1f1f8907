namespace Tests.Engine.Audio;

public sealed class AudioTests : WorldTest
{
    const int SamplesPerStep = SoundWave.SampleRate / GameTime.StepsPerSecond;

    /// <summary>The volume of the test clips, in which all samples are equal.</summary>
    const float SteadyVolume = 0.5f;

    /// <summary>The path of a sound file that a test can write. The file is deleted after the test.</summary>
    readonly string soundFilePath = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    public override void Dispose()
    {
        base.Dispose();
        File.Delete(soundFilePath);
    }

    static SoundWave CreateSteadyWave(float seconds)
    {
        const short Sample = (short)(SteadyVolume * -short.MinValue);
        return new([.. Enumerable.Repeat(Sample, (int)(seconds * SoundWave.SampleRate))]);
    }

    static AudioClip CreateSteadyClip(float seconds) => new("steady", CreateSteadyWave(seconds));

    AudioSource AddSource(AudioClip clip, Action<AudioSource>? configure = null) => new SceneObject("speaker").Add<AudioSource>(source =>
    {
        source.Clip = clip;
        configure?.Invoke(source);
    });

    /// <summary>Mixes the sound of one step and returns the volume of its loudest sample, from 0 to 1.</summary>
    float MeasureVolume() => MixOneStep().Max(MathF.Abs);

    /// <summary>Mixes the sound of one step, left and right alternating. Afterwards, a sound that was stopped is silent, and a changed volume is
    /// reached.</summary>
    float[] MixOneStep()
    {
        var samples = new float[SamplesPerStep * 2];
        World.Audio.Mix(samples);
        return samples;
    }

    [Fact]
    public void Sound_volume_is_source_volume_times_channel_times_master()
    {
        const string effectsChannel = "SFXVolume";
        const float sourceVolume = 0.5f, channelVolume = 0.1f;
        World.Audio.HasOutputDevice = true;
        World.Audio.SetChannelDecibels(effectsChannel, -20); // a tenth of the volume
        var source = AddSource(CreateSteadyClip(seconds: 1), static source =>
        {
            source.Volume = sourceVolume;
            source.MixerChannel = effectsChannel;
        });
        Assert.Equal(0, MeasureVolume()); // the sound hasn't started yet

        source.Play();
        Assert.Equal(SteadyVolume * sourceVolume * channelVolume, MeasureVolume(), 1e-3f);

        // -80 decibels can't be heard; the mixer needs one step to change the volume
        World.Audio.SetChannelDecibels(AudioMixer.MasterChannel, -80);
        MixOneStep();
        Assert.Equal(0, MeasureVolume(), 1e-4f);

        // with 0 decibels, the channels don't change the volume of the source
        World.Audio.SetChannelDecibels(AudioMixer.MasterChannel, 0);
        World.Audio.SetChannelDecibels(effectsChannel, 0);
        MixOneStep();
        Assert.Equal(SteadyVolume * sourceVolume, MeasureVolume(), 1e-3f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Clip_ends_after_its_duration_divided_by_pitch_unless_it_loops(bool hasOutputDevice)
    {
        // all clips last half a second, which is 30 steps
        World.Audio.HasOutputDevice = hasOutputDevice;
        var normal = AddSource(CreateSteadyClip(0.5f));
        var twiceAsFast = AddSource(CreateSteadyClip(0.5f), static source => source.PitchFactor = 2);
        var looping = AddSource(CreateSteadyClip(0.5f), static source => source.IsLooping = true);
        AudioSource[] sources = [normal, twiceAsFast, looping];
        Array.ForEach(sources, static source => source.Play());

        // after 20 steps, only the clip with double speed has ended
        PlaySteps(20);
        Assert.Equal([normal, looping], sources.Where(static source => source.IsPlaying));

        // after 40 steps, only the loop still plays
        PlaySteps(20);
        Assert.Equal([looping], sources.Where(static source => source.IsPlaying));

        // the loop ends when its object is deactivated, and is silent one step later
        looping.Object.SetActive(false);
        Assert.False(looping.IsPlaying);
        MixOneStep();
        Assert.Equal(0, MeasureVolume());

        void PlaySteps(int count)
        {
            for (; count > 0; count--)
            {
                StepWorld();

                // with an output device, a clip only advances when it is mixed
                if (hasOutputDevice)
                    MixOneStep();
            }
        }
    }

    [Fact]
    public void Late_sound_device_plays_running_loops_but_not_finished_sounds()
    {
        var loop = AddSource(CreateSteadyClip(seconds: 10), static source =>
        {
            source.IsLooping = true;
            source.Volume = 0.5f;
        });
        var shortSound = AddSource(CreateSteadyClip(seconds: 0.1f));
        loop.Play();
        shortSound.Play();

        // the device appears after 10 steps, when the short sound has already ended
        StepWorld(10);
        World.Audio.HasOutputDevice = true;
        StepWorld();

        // only the loop can be heard, after a step in which it fades in
        MixOneStep();
        Assert.Equal(SteadyVolume * loop.Volume, MeasureVolume(), 1e-3f);
    }

    /// <summary>Plays a clip three times. The samples of a short clip are read once, and those of a long clip each time.</summary>
    [Theory]
    [InlineData(0.1f, 1)]
    [InlineData(15, 3)]
    public void Only_short_sounds_stay_in_memory_after_playing(float clipSeconds, int expectedReadCount)
    {
        World.Audio.HasOutputDevice = true;
        var readCount = 0;
        var source = AddSource(new AudioClip("steady", clipSeconds, () =>
        {
            readCount++;
            return CreateSteadyWave(clipSeconds);
        }));

        for (var playCount = 0; playCount < 3; playCount++)
        {
            // the clip is read in the background, and is silent until then
            source.Play();
            Assert.True(SpinWait.SpinUntil(IsClipHeard, TimeSpan.FromSeconds(60)));

            // the mixer releases the samples of a stopped sound in the next step
            source.Stop();
            MixOneStep();
            GC.Collect();
        }

        Assert.Equal(expectedReadCount, readCount);

        bool IsClipHeard() => MeasureVolume() is > SteadyVolume - 0.01f and < SteadyVolume + 0.01f;
    }

    [Fact]
    public void Mixer_limits_many_loud_sounds_and_fades_out_stopped_ones()
    {
        // if there are too many sounds, the mixer stops those with the highest priority, which are the last ones here
        const int tooManySounds = AudioMixer.MaxPlayingSounds + 8;
        World.Audio.HasOutputDevice = true;
        var sources = Enumerable.Range(0, tooManySounds)
            .Select(number => AddSource(CreateSteadyClip(seconds: 1), source => source.StopPriority = number)).ToList();
        sources.ForEach(static source => source.Play());

        // together, the sounds would be too loud, so the mixer reduces their volume to 1
        Assert.InRange(MeasureVolume(), 0.9f, 1);
        var keptSources = sources.Take(AudioMixer.MaxPlayingSounds);
        Assert.Equal(keptSources, sources.Where(static source => source.IsPlaying));

        // stops all sounds except for the first one, and waits until they are silent
        foreach (var source in sources.Skip(1))
            source.Stop();
        MixOneStep();

        // a stopped sound must become silent gradually within one step
        sources[0].Stop();
        var samples = MixOneStep();
        Assert.True(FindLargestJump(samples) < 0.01f);
        Assert.Equal(0, samples[^1], 1e-3f);
    }

    /// <summary>Returns the largest difference between two successive samples of the left channel.</summary>
    static float FindLargestJump(float[] samples)
    {
        // left and right samples alternate
        var leftSamples = samples.Where(static (_, index) => index % 2 == 0).ToArray();
        return Enumerable.Range(1, leftSamples.Length - 1).Max(index => MathF.Abs(leftSamples[index] - leftSamples[index - 1]));
    }

    [Fact]
    public void Same_clip_started_ten_times_at_once_is_as_loud_as_one()
    {
        // the coins are so quiet that the mixer doesn't compress the sum of two; a sample of 32768 would have the volume 1
        const short coinSample = 3000;
        const float coinVolume = coinSample / 32768f;
        World.Audio.HasOutputDevice = true;
        var coin = new AudioClip("coin", new SoundWave([.. Enumerable.Repeat(coinSample, SoundWave.SampleRate)]));
        for (var count = 0; count < 10; count++)
            AddSource(coin).Play();
        Assert.Equal(coinVolume, MeasureVolume(), 1e-3f);

        // a sound that starts later is added to those that already play
        AddSource(coin).Play();
        Assert.Equal(2 * coinVolume, MeasureVolume(), 1e-3f);
    }

    [Fact]
    public void Saved_sound_needs_a_quarter_of_the_space_and_changes_only_a_little()
    {
        var wave = CreateTwoTones(samplesPerChannel: 7777);
        wave.SaveAsQoa(soundFilePath);
        var uncompressedBytes = wave.Samples.Length * sizeof(short);
        Assert.InRange(new FileInfo(soundFilePath).Length, 1, uncompressedBytes / 4);

        var loadedWave = QoaSoundFile.Load(soundFilePath);
        Assert.Equal(wave.Channels, loadedWave.Channels);
        Assert.Equal(wave.SamplesPerChannel, loadedWave.SamplesPerChannel);

        // the loudest samples of these tones are 20,000
        var averageDifference = wave.Samples.Zip(loadedWave.Samples).Average(static pair => Math.Abs(pair.First - pair.Second));
        Assert.InRange(averageDifference, 0, 200);
    }

    [Fact]
    public void Loading_a_damaged_sound_file_throws_an_exception()
    {
        // a file without its last 9 bytes
        CreateTwoTones(samplesPerChannel: 7777).SaveAsQoa(soundFilePath);
        File.WriteAllBytes(soundFilePath, File.ReadAllBytes(soundFilePath)[..^9]);
        Assert.Throws<InvalidDataException>(() => QoaSoundFile.Load(soundFilePath));

        // a file that contains something else
        File.WriteAllText(soundFilePath, "not a sound");
        Assert.Throws<InvalidDataException>(() => QoaSoundFile.Load(soundFilePath));
    }

    [Fact]
    public void Clip_of_a_missing_file_plays_as_silence()
    {
        World.Audio.HasOutputDevice = true;
        var source = AddSource(new AudioClip("missing", seconds: 1, () => QoaSoundFile.Load(soundFilePath)));
        source.Play();
        Assert.True(SpinWait.SpinUntil(() => MeasureVolume() == 0 && !source.IsPlaying, TimeSpan.FromSeconds(60)));
    }

    /// <summary>Creates a stereo sound with a lower tone on the left and a higher one on the right.</summary>
    static SoundWave CreateTwoTones(int samplesPerChannel)
    {
        const int loudestSample = 20_000;
        var samples = new short[samplesPerChannel * 2];
        for (var index = 0; index < samplesPerChannel; index++)
        {
            samples[index * 2] = (short)(loudestSample * MathF.Sin(index * 0.05f));
            samples[index * 2 + 1] = (short)(loudestSample * MathF.Sin(index * 0.11f));
        }

        return new SoundWave(samples, Channels: 2);
    }
}
