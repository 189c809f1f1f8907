namespace Tests.Game.Core.Audio;

public sealed class AudioControllerTests : WorldTest
{
    readonly AudioController controller;

    public AudioControllerTests()
    {
        controller = AudioController.GetOrCreate(World);
        StepWorld(2);
    }

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    static void PlaySound(AudioList id, AudioType type) => PlaySound(new PlayAudioData { audioClip = id, audioType = type });

    static void PlaySound(PlayAudioData data) => Send(new TriggerAudio(data));

    static void StopSound(AudioList id, AudioType type) => Send(new TriggerAudio(new PlayAudioData { audioClip = id, audioType = type }, mustStop: true));

    AudioClip GetClip(AudioList id) => controller.audioListDictionary[id];

    /// <summary>Checks the volumes in decibels. 0 is the full volume, and -80 is muted.</summary>
    void AssertVolumes(float effects, float music, float ambience, float master)
    {
        Assert.Equal(effects, World.Audio.GetChannelDecibels("SFXVolume"));
        Assert.Equal(music, World.Audio.GetChannelDecibels("BGMVolume"));
        Assert.Equal(ambience, World.Audio.GetChannelDecibels("AmbienceVolume"));
        Assert.Equal(master, World.Audio.GetChannelDecibels("MasterVolume"));
    }

    [Fact]
    public void Channel_volumes_follow_the_player_settings_and_ads_mute_the_master_volume()
    {
        var configs = GameData.PlayerConfigs;
        configs.enabledMusic = false;
        StepWorld();
        AssertVolumes(effects: 0, music: -80, ambience: 0, master: 0);

        // the player's settings must still apply during an ad and after it
        Send(new OnShowAdStart("here", default));
        configs.enabledMusic = true;
        configs.enabledSound = false;
        StepWorld();
        AssertVolumes(effects: -80, music: 0, ambience: 0, master: -80);
        Send(new OnShowAdEnd("here", default, isWatchedUntilEnd: true));
        AssertVolumes(effects: -80, music: 0, ambience: 0, master: 0);

        // also checks that the audio controller has reported its successful start
        var initialization = controller.initializationState.Data;
        Assert.True(initialization.hasStartedInitialization);
        Assert.True(initialization.hasCompletedInitialization);
        Assert.True(initialization.hasSuccessfullyInitialized);
    }

    [Fact]
    public void Ads_mute_music_and_ambience_but_not_sound_effects()
    {
        // replaces the sounds by ones that have the same volume for four seconds
        World.Audio.HasOutputDevice = true;
        var steadyWave = new SoundWave([.. Enumerable.Repeat<short>(16384, 4 * SoundWave.SampleRate)]);
        foreach (var id in (AudioList[])[AudioList.MAIN_BGM, AudioList.MAIN_AMBIENCE, AudioList.LEVEL_UP])
            controller.audioListDictionary[id] = new("steady", steadyWave);

        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.InRange(MeasureNextSecond(), 0.01f, 1);

        // the volume fades for a moment, so only the second measurement must be silent
        Send(new OnShowAdStart("here", default));
        MeasureNextSecond();
        Assert.InRange(MeasureNextSecond(), 0, 0.001f);

        // a sound effect can still be heard
        PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.InRange(MeasureNextSecond(), 0.01f, 1);
    }

    /// <summary>Mixes the sounds of the next second, and returns the highest value.</summary>
    float MeasureNextSecond()
    {
        var samples = new float[SoundWave.SampleRate];
        World.Audio.Mix(samples);
        return samples.Max(MathF.Abs);
    }

    [Fact]
    public void Sound_is_unmuted_when_the_game_restarts_during_an_ad()
    {
        Send(new OnShowAdStart("here", default));
        controller.Object.Destroy();
        StepWorld();

        AudioController.GetOrCreate(World);
        Assert.Equal(0, World.Audio.GetChannelDecibels("MasterVolume"));
    }

    [Fact]
    public void Music_volume_can_be_lowered_and_restored()
    {
        // a tenth of the volume is 20 decibels less
        Send(new TriggerSetAudioParameters(AudioType.BGM, loudness: 0.1f));
        StepWorld(60);
        Assert.Equal(-20, World.Audio.GetChannelDecibels("BGMVolume"), 0.01f);

        Send(new TriggerSetAudioParameters(AudioType.BGM, loudness: 1));
        StepWorld(60);
        Assert.Equal(0, World.Audio.GetChannelDecibels("BGMVolume"), 0.01f);
    }

    [Fact]
    public void Music_fades_between_tracks_and_the_last_requested_track_plays()
    {
        // a fade takes half a second, or 30 steps, and 0.8 is the usual volume
        var source = controller.bgmSource;
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        Assert.True(source.IsPlaying);
        Assert.Equal(0f, source.Volume);
        StepWorld(31);
        Assert.Equal(0.8f, source.Volume, 1e-3f);

        // requesting the same track again must change nothing
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        StepWorld(10);
        Assert.Equal(0.8f, source.Volume, 1e-3f);

        // the old track must fade out before another one begins
        PlaySound(AudioList.MAIN_AUCTION, AudioType.BGM);
        StepWorld(45);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0f, source.Volume);

        // only the last of several requests must be played
        PlaySound(AudioList.MAIN_HAUL, AudioType.BGM);
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        StepWorld(100);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0.8f, source.Volume, 1e-3f);

        // a track that is stopped during the fade must not begin, but can be requested again
        PlaySound(AudioList.MAIN_AUCTION, AudioType.BGM);
        StopSound(AudioList.MAIN_AUCTION, AudioType.BGM);
        StepWorld(100);
        Assert.False(source.IsPlaying);
        PlaySound(AudioList.MAIN_AUCTION, AudioType.BGM);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void Sound_effects_use_a_free_source_and_their_own_volume_and_pitch()
    {
        var sources = controller.sfxSources;
        foreach (var _ in sources)
            PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.All(sources, static source => Assert.True(source.IsPlaying));

        // if no source is free, the first one is used; the volume counts only if useCustomVolume is set
        PlaySound(new PlayAudioData { audioClip = AudioList.BUTTON_CLICK, volume = 0.1f });
        Assert.Equal(GetClip(AudioList.BUTTON_CLICK), sources[0].Clip);
        Assert.Equal(0.8f, sources[0].Volume);

        AssertCustomSettingsAreUsed(sources[3]);

        // a sound effect can't be stopped
        StopSound(AudioList.BUTTON_CLICK, AudioType.SFX);
        Assert.True(sources[3].IsPlaying);

        // the pitch of all sound effects changes, but not that of the music
        Send(new TriggerSetAudioParameters(AudioType.SFX, pitch: 0.5f));
        Assert.All(sources, static source => Assert.Equal(0.5f, source.PitchFactor));
        Assert.Equal(1, controller.bgmSource.PitchFactor);

        // voices use the sources of sound effects too
        var voice = new AudioClip("hello", new SoundWave(new short[1000]));
        sources[2].Stop();
        Send(new TriggerNpcAudio(new NpcAudioData { audioClip = AudioList.NONE, npcAudioClip = voice }));
        Assert.Equal(voice, sources[2].Clip);
        Assert.True(sources[2].IsPlaying);
    }

    /// <summary>Plays a sound with its own settings several times, because its volume is random. All other sources must be playing.</summary>
    static void AssertCustomSettingsAreUsed(AudioSource freeSource)
    {
        for (var count = 0; count < 20; count++)
        {
            freeSource.Stop();
            PlaySound(new PlayAudioData
            {
                audioClip = AudioList.BUTTON_CLICK,
                useCustomVolume = true,
                useRandomVolume = true,
                useCustomPitch = true,
                pitch = 1.2f,
                useCustomPriority = true,
                priority = 5,
            });
            Assert.InRange(freeSource.Volume, 0.5f, 1);
            Assert.Equal(1.2f, freeSource.PitchFactor);
            Assert.Equal(5, freeSource.StopPriority);
        }
    }

    [Fact]
    public void Several_ambience_sounds_play_together_and_stop_separately()
    {
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.AMB_DISMANTLE, AudioType.AMBIENCE);

        // a sound that is already playing must not start a second time
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.MAP_WIND, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.Equal([GetClip(AudioList.MAIN_AMBIENCE), GetClip(AudioList.AMB_DISMANTLE), GetClip(AudioList.MAP_WIND)],
            controller.ambienceSources.Select(static source => source.Clip));

        // only the first of the three sounds stops
        StopSound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Assert.Equal([false, true, true], controller.ambienceSources.Select(static source => source.IsPlaying));
    }

    [Theory]
    [InlineData("A B A", 1)]
    [InlineData("A C A", 2)]
    [InlineData("A D A", 1)]
    public void Page_sound_plays_again_only_after_a_page_with_another_sound(string visitedPages, int expectedCount)
    {
        var soundCount = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound =>
        {
            if (sound.data.audioClip == AudioList.CLOUD_OPEN)
                soundCount++;
        });

        // the pages A and B have the counted sound, C has another one, and D has none
        new SceneObject("pages").Add<PageAudioController>(static sounds => sounds.pageAudioDataList =
        [
            new() { pages = ["A", "B"], audioData = new() { audioClip = AudioList.CLOUD_OPEN } },
            new() { pages = ["C"], audioData = new() { audioClip = AudioList.CLOUD_CLOSE } },
        ]);

        foreach (var page in visitedPages.Split(' '))
            Send(new TriggerChangePage(page));
        Assert.Equal(expectedCount, soundCount);
    }
}
