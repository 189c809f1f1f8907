namespace Tests.Engine.Audio;

public sealed class AudioTests : WorldTest
{
    const int SamplesPerStep = SoundWave.SampleRate / GameTime.StepsPerSecond;

    static SoundWave CreateFlatWave(float seconds) => new([.. Enumerable.Repeat<short>(16384, (int)(seconds * SoundWave.SampleRate))]);

    static AudioClip CreateSteadyClip(float seconds) => new("steady", CreateFlatWave(seconds));

    AudioSource AddSource(AudioClip clip, Action<AudioSource>? configure = null) => new SceneObject("speaker").Add<AudioSource>(source =>
    {
        source.Clip = clip;
        configure?.Invoke(source);
    });

    /// <summary>Mixes the sound of one step and returns the volume of its loudest sample, from 0 to 1.</summary>
    float MeasureVolume()
    {
        var piece = new float[SamplesPerStep * 2];
        World.Audio.Mix(piece);
        return piece.Max(MathF.Abs);
    }

    [Fact]
    public void Sound_volume_is_source_volume_times_channel_times_master()
    {
        World.Audio.HasOutputDevice = true;
        World.Audio.SetChannelDecibels("SFXVolume", -20);
        var source = AddSource(CreateSteadyClip(1), static source => (source.Volume, source.MixerChannel) = (0.5f, "SFXVolume"));
        Assert.Equal(0, MeasureVolume());
        source.Play();
        Assert.Equal(0.025f, MeasureVolume(), 1e-3f);
        World.Audio.SetChannelDecibels(AudioMixer.MasterChannel, -80);
        MeasureVolume();
        Assert.Equal(0, MeasureVolume(), 1e-4f);
        World.Audio.SetChannelDecibels(AudioMixer.MasterChannel, 0);
        World.Audio.SetChannelDecibels("SFXVolume", 0);
        MeasureVolume();
        Assert.Equal(0.25f, MeasureVolume(), 1e-3f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Clip_ends_after_its_duration_divided_by_pitch_unless_it_loops(bool hasOutput)
    {
        World.Audio.HasOutputDevice = hasOutput;
        var once = AddSource(CreateSteadyClip(0.5f));
        var high = AddSource(CreateSteadyClip(0.5f), static audio => audio.PitchFactor = 2);
        var loop = AddSource(CreateSteadyClip(0.5f), static audio => audio.IsLooping = true);
        foreach (var source in new[] { once, high, loop })
            source.Play();
        Pass(20);
        Assert.True(once.IsPlaying);
        Assert.False(high.IsPlaying);
        Assert.True(loop.IsPlaying);
        Pass(20);
        Assert.False(once.IsPlaying);
        Assert.False(high.IsPlaying);
        Assert.True(loop.IsPlaying);
        loop.Object.SetActive(false);
        Assert.False(loop.IsPlaying);
        MeasureVolume();
        Assert.Equal(0, MeasureVolume());

        void Pass(int steps)
        {
            for (; steps > 0; steps--)
            {
                StepWorld();
                if (hasOutput)
                    MeasureVolume();
            }
        }
    }

    [Fact]
    public void Late_sound_device_plays_running_loops_but_not_finished_sounds()
    {
        AddSource(CreateSteadyClip(10), static audio => (audio.IsLooping, audio.Volume) = (true, 0.5f)).Play();
        AddSource(CreateSteadyClip(0.1f)).Play();
        StepWorld(10);
        World.Audio.HasOutputDevice = true;
        StepWorld();
        MeasureVolume();
        Assert.Equal(0.25f, MeasureVolume(), 1e-3f);
    }

    [Theory]
    [InlineData(0.1f, 1)]
    [InlineData(15, 3)]
    public void Only_short_sounds_stay_in_memory_after_playing(float clipSeconds, int expectedReadCount)
    {
        World.Audio.HasOutputDevice = true;
        var reads = 0;
        var source = AddSource(new AudioClip("steady", clipSeconds, () =>
        {
            reads++;
            return CreateFlatWave(clipSeconds);
        }));
        for (var times = 0; times < 3; times++)
        {
            source.Play();
            Assert.True(SpinWait.SpinUntil(() => MeasureVolume() is > 0.49f and < 0.51f, TimeSpan.FromSeconds(60)));
            source.Stop();
            MeasureVolume();
            GC.Collect();
        }

        Assert.Equal(expectedReadCount, reads);
    }

    [Fact]
    public void Mixer_limits_many_loud_sounds_and_fades_out_stopped_ones()
    {
        World.Audio.HasOutputDevice = true;
        var sources = Enumerable.Range(0, AudioMixer.MaxPlayingSounds + 8)
            .Select(number => AddSource(CreateSteadyClip(1), source => source.StopPriority = number)).ToList();
        sources.ForEach(static source => source.Play());
        Assert.InRange(MeasureVolume(), 0.9f, 1);
        Assert.Equal(sources.Take(AudioMixer.MaxPlayingSounds), sources.Where(static source => source.IsPlaying));
        sources.Skip(1).ToList().ForEach(static source => source.Stop());
        MeasureVolume();
        sources[0].Stop();
        var piece = new float[SamplesPerStep * 2];
        World.Audio.Mix(piece);
        Assert.True(Enumerable.Range(1, SamplesPerStep - 1).Max(sample => MathF.Abs(piece[sample * 2] - piece[sample * 2 - 2])) < 0.01f);
        Assert.Equal(0, piece[^1], 1e-3f);
    }

    [Fact]
    public void Same_clip_started_ten_times_at_once_is_as_loud_as_one()
    {
        World.Audio.HasOutputDevice = true;
        var coin = new AudioClip("coin", new SoundWave([.. Enumerable.Repeat<short>(3000, SoundWave.SampleRate)]));
        for (var times = 0; times < 10; times++)
            AddSource(coin).Play();
        var volume = MeasureVolume();
        Assert.Equal(3000 / 32768f, volume, 1e-3f);

        // starts one more sound, which must be added to those that already play
        AddSource(coin).Play();
        Assert.Equal(2 * volume, MeasureVolume(), 1e-3f);
    }

    [Fact]
    public void Saved_sound_can_be_loaded_and_an_unreadable_file_plays_as_silence()
    {
        var path = Path.GetTempFileName();
        try
        {
            // creates two tones that are longer than one frame of the sound file, and not a multiple of it
            var wave = new SoundWave([.. Enumerable.Range(0, 2 * 7777)
                .Select(static sample => (short)(20000 * MathF.Sin(sample / 2 * (sample % 2 == 0 ? 0.05f : 0.11f))))], 2);
            wave.SaveAsQoa(path);
            Assert.InRange(new FileInfo(path).Length, 1, wave.Samples.Length * sizeof(short) / 4);
            var read = QoaSoundFile.Load(path);
            Assert.Equal(wave.Channels, read.Channels);
            Assert.Equal(wave.SamplesPerChannel, read.SamplesPerChannel);
            Assert.InRange(wave.Samples.Zip(read.Samples).Average(static pair => Math.Abs(pair.First - pair.Second)), 0, 200);
            var packed = File.ReadAllBytes(path);
            File.WriteAllBytes(path, packed[..^9]);
            Assert.Throws<InvalidDataException>(() => QoaSoundFile.Load(path));
            File.WriteAllText(path, "not a sound");
            Assert.Throws<InvalidDataException>(() => QoaSoundFile.Load(path));
        }
        finally
        {
            File.Delete(path);
        }

        World.Audio.HasOutputDevice = true;
        var source = AddSource(new AudioClip("gone", 1, () => QoaSoundFile.Load(path)));
        source.Play();
        Assert.True(SpinWait.SpinUntil(() => MeasureVolume() == 0 && !source.IsPlaying, TimeSpan.FromSeconds(60)));
    }
}
