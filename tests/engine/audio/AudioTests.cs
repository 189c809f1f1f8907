namespace Tests.Engine.Audio;

public sealed class AudioTests : WorldTest
{
    const int StepSamples = Wave.Rate / GameTime.StepsPerSecond;

    static Wave Flat(float seconds) => new([.. Enumerable.Repeat<short>(16384, (int)(seconds * Wave.Rate))]);

    static AudioClip Steady(float seconds) => new("steady", Flat(seconds));

    AudioSource Source(AudioClip clip, Action<AudioSource>? configure = null) => new SceneObject("speaker").Add<AudioSource>(source =>
    {
        source.Clip = clip;
        configure?.Invoke(source);
    });

    /// <summary>Mixes the sound of one step and returns the volume of its loudest sample, from 0 to 1.</summary>
    float Hear()
    {
        var piece = new float[StepSamples * 2];
        World.Audio.Mix(piece);
        return piece.Max(MathF.Abs);
    }

    [Fact]
    public void What_is_heard_is_volume_times_channel_times_master()
    {
        World.Audio.HasOutput = true;
        World.Audio.SetVolume("SFXVolume", -20);
        var source = Source(Steady(1), static source => (source.Volume, source.Channel) = (0.5f, "SFXVolume"));
        Assert.Equal(0, Hear());
        source.Play();
        Assert.Equal(0.025f, Hear(), 1e-3f);
        World.Audio.SetVolume(AudioMixer.MasterVolume, -80);
        Hear();
        Assert.Equal(0, Hear(), 1e-4f);
        World.Audio.SetVolume(AudioMixer.MasterVolume, 0);
        World.Audio.SetVolume("SFXVolume", 0);
        Hear();
        Assert.Equal(0.25f, Hear(), 1e-3f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_clip_ends_after_its_time_by_its_pitch_and_a_loop_goes_on(bool hasOutput)
    {
        World.Audio.HasOutput = hasOutput;
        var (once, high, loop) = (Source(Steady(0.5f)), Source(Steady(0.5f), static audio => audio.Pitch = 2),
            Source(Steady(0.5f), static audio => audio.IsLooping = true));
        foreach (var source in new[] { once, high, loop })
            source.Play();
        Pass(20);
        Assert.Equal((true, false, true), (once.IsPlaying, high.IsPlaying, loop.IsPlaying));
        Pass(20);
        Assert.Equal((false, false, true), (once.IsPlaying, high.IsPlaying, loop.IsPlaying));
        loop.Object.SetActive(false);
        Assert.False(loop.IsPlaying);
        Hear();
        Assert.Equal(0, Hear());

        void Pass(int steps)
        {
            for (; steps > 0; steps--)
            {
                Step();
                if (hasOutput)
                    Hear();
            }
        }
    }

    [Theory]
    [InlineData(0.1f, 1)]
    [InlineData(15, 3)]
    public void Long_sounds_take_memory_only_while_they_play_and_sound_the_same_again(float clipSeconds, int expectedReadCount)
    {
        World.Audio.HasOutput = true;
        var reads = 0;
        var source = Source(new AudioClip("steady", clipSeconds, () =>
        {
            reads++;
            return Flat(clipSeconds);
        }));
        for (var times = 0; times < 3; times++)
        {
            source.Play();
            Assert.True(SpinWait.SpinUntil(() => Hear() is > 0.49f and < 0.51f, TimeSpan.FromSeconds(60)));
            source.Stop();
            Hear();
            GC.Collect();
        }
        Assert.Equal(expectedReadCount, reads);
    }

    [Fact]
    public void Starts_and_ends_never_click_and_many_loud_sounds_never_overflow()
    {
        World.Audio.HasOutput = true;
        var sources = Enumerable.Range(0, AudioMixer.MaxVoices + 8).Select(number => Source(Steady(1), source => source.Priority = number)).ToList();
        sources.ForEach(static source => source.Play());
        Assert.InRange(Hear(), 0.9f, 1);
        Assert.Equal(sources.Take(AudioMixer.MaxVoices), sources.Where(static source => source.IsPlaying));
        sources.Skip(1).ToList().ForEach(static source => source.Stop());
        Hear();
        sources[0].Stop();
        var piece = new float[StepSamples * 2];
        World.Audio.Mix(piece);
        Assert.True(Enumerable.Range(1, StepSamples - 1).Max(sample => MathF.Abs(piece[sample * 2] - piece[sample * 2 - 2])) < 0.01f);
        Assert.Equal(0, piece[^1], 1e-3f);
    }

    [Fact]
    public void Ten_coins_that_fall_at_once_are_as_loud_as_one()
    {
        World.Audio.HasOutput = true;
        var coin = new AudioClip("coin", new Wave([.. Enumerable.Repeat<short>(3000, Wave.Rate)]));
        for (var times = 0; times < 10; times++)
            Source(coin).Play();
        var volume = Hear();
        Assert.Equal(3000 / 32768f, volume, 1e-3f);
        // starts one more sound, which must be added to those that already play
        Source(coin).Play();
        Assert.Equal(2 * volume, Hear(), 1e-3f);
    }

    [Fact]
    public void A_wave_survives_its_file_and_a_damaged_one_is_named_and_silent()
    {
        var path = Path.GetTempFileName();
        try
        {
            // creates two tones that are longer than one frame of the sound file, and not a multiple of it
            var wave = new Wave([.. Enumerable.Range(0, 2 * 7777)
                .Select(static sample => (short)(20000 * MathF.Sin(sample / 2 * (sample % 2 == 0 ? 0.05f : 0.11f))))], 2);
            wave.SaveAsQoa(path);
            Assert.InRange(new FileInfo(path).Length, 1, wave.Samples.Length * sizeof(short) / 4);
            var read = SoundFile.Load(path);
            Assert.Equal((wave.Channels, wave.Length), (read.Channels, read.Length));
            Assert.InRange(wave.Samples.Zip(read.Samples).Average(static pair => Math.Abs(pair.First - pair.Second)), 0, 200);
            var packed = File.ReadAllBytes(path);
            File.WriteAllBytes(path, packed[..^9]);
            Assert.Throws<InvalidDataException>(() => SoundFile.Load(path));
            File.WriteAllText(path, "not a sound");
            Assert.Throws<InvalidDataException>(() => SoundFile.Load(path));
        }
        finally
        {
            File.Delete(path);
        }
        World.Audio.HasOutput = true;
        var source = Source(new AudioClip("gone", 1, () => SoundFile.Load(path)));
        source.Play();
        Assert.True(SpinWait.SpinUntil(() => Hear() == 0 && !source.IsPlaying, TimeSpan.FromSeconds(60)));
    }
}
