namespace Tests.Game.Core.Audio;

public sealed class AudioControllerTests : WorldTest
{
    /// <summary>The volume of a channel in decibels.</summary>
    const float FullVolume = 0, Muted = -80;

    /// <summary>The volume with which a source plays its sound, if the sound has none of its own.</summary>
    const float UsualVolume = 0.8f;

    readonly AudioController controller;

    public AudioControllerTests()
    {
        controller = AudioController.GetOrCreate(World);
        StepWorld(2);
    }

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    static void PlaySound(AudioList id, AudioType type) => PlaySound(new PlayAudioData { audioClip = id, audioType = type });

    static void PlaySound(PlayAudioData data) => Send(new TriggerAudio(data));

    static void PlayMusic(AudioList track) => PlaySound(track, AudioType.BGM);

    static void StopSound(AudioList id, AudioType type) => Send(new TriggerAudio(new PlayAudioData { audioClip = id, audioType = type }, mustStop: true));

    static void StartAd() => Send(new OnShowAdStart(adLocation: "here", adType: default));

    static void EndAd() => Send(new OnShowAdEnd(adLocation: "here", adType: default, isWatchedUntilEnd: true));

    AudioClip GetClip(AudioList id) => controller.audioListDictionary[id];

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
        // the player switches the music off
        var configs = GameData.PlayerConfigs;
        configs.enabledMusic = false;
        StepWorld();
        AssertVolumes(effects: FullVolume, music: Muted, ambience: FullVolume, master: FullVolume);

        // during an ad, the player switches the music on and the sound effects off
        StartAd();
        configs.enabledMusic = true;
        configs.enabledSound = false;
        StepWorld();
        AssertVolumes(effects: Muted, music: FullVolume, ambience: FullVolume, master: Muted);

        // after the ad, these settings must still apply
        EndAd();
        AssertVolumes(effects: Muted, music: FullVolume, ambience: FullVolume, master: FullVolume);

        AssertControllerHasStarted();
    }

    void AssertControllerHasStarted()
    {
        var initialization = controller.initializationState.Data;
        Assert.True(initialization.hasStartedInitialization);
        Assert.True(initialization.hasCompletedInitialization);
        Assert.True(initialization.hasSuccessfullyInitialized);
    }

    [Fact]
    public void Ads_mute_music_and_ambience_but_not_sound_effects()
    {
        // replaces the three sounds by one that has the same volume for four seconds
        const short HalfVolume = 16384;
        World.Audio.HasOutputDevice = true;
        var steadyWave = new SoundWave([.. Enumerable.Repeat(HalfVolume, 4 * SoundWave.SampleRate)]);
        foreach (var id in (AudioList[])[AudioList.MAIN_BGM, AudioList.MAIN_AMBIENCE, AudioList.LEVEL_UP])
            controller.audioListDictionary[id] = new("steady", steadyWave);

        // music and ambience can be heard
        PlayMusic(AudioList.MAIN_BGM);
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.InRange(PlaySecondAndGetPeak(), 0.01f, 1);

        // one second after the start of an ad, they must be silent
        StartAd();
        PlaySecondAndGetPeak();
        Assert.InRange(PlaySecondAndGetPeak(), 0, 0.001f);

        // a sound effect must still be heard
        PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.InRange(PlaySecondAndGetPeak(), 0.01f, 1);
    }

    /// <summary>Plays all sounds for a second, and returns their highest volume in this time: from 0 for silence to 1.</summary>
    float PlaySecondAndGetPeak()
    {
        var samples = new float[SoundWave.SampleRate];
        World.Audio.Mix(samples);
        return samples.Max(MathF.Abs);
    }

    [Fact]
    public void Sound_is_unmuted_when_the_game_restarts_during_an_ad()
    {
        // the ad mutes the sound, and the restart destroys the audio controller
        StartAd();
        controller.Object.Destroy();
        StepWorld();

        // the new audio controller must restore the full volume
        AudioController.GetOrCreate(World);
        Assert.Equal(FullVolume, World.Audio.GetChannelDecibels("MasterVolume"));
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
        Assert.Equal(FullVolume, World.Audio.GetChannelDecibels("BGMVolume"), 0.01f);
    }

    [Fact]
    public void Music_fades_between_tracks_and_the_last_requested_track_plays()
    {
        // the old track fades out, a pause follows, and the new track fades in; each of these takes half a second
        const int stepsOfFade = GameTime.StepsPerSecond / 2, stepsOfWholeChange = 3 * stepsOfFade;
        var source = controller.bgmSource;

        // the first track must fade in immediately
        PlayMusic(AudioList.MAIN_BGM);
        Assert.True(source.IsPlaying);
        Assert.Equal(0f, source.Volume);
        StepWorld(stepsOfFade + 1);
        Assert.Equal(UsualVolume, source.Volume, 1e-3f);

        // a second request for the same track must change nothing
        PlayMusic(AudioList.MAIN_BGM);
        StepWorld(10);
        Assert.Equal(UsualVolume, source.Volume, 1e-3f);

        // during the pause, the old track must be silent, and the new one must not have begun
        PlayMusic(AudioList.MAIN_AUCTION);
        StepWorld(stepsOfWholeChange / 2);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0f, source.Volume);

        // only the last of several requests must be played
        PlayMusic(AudioList.MAIN_HAUL);
        PlayMusic(AudioList.MAIN_BGM);
        StepWorld(stepsOfWholeChange + 10);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(UsualVolume, source.Volume, 1e-3f);

        // a track that is stopped before it begins must stay silent, but can be requested again
        PlayMusic(AudioList.MAIN_AUCTION);
        StopSound(AudioList.MAIN_AUCTION, AudioType.BGM);
        StepWorld(stepsOfWholeChange + 10);
        Assert.False(source.IsPlaying);
        PlayMusic(AudioList.MAIN_AUCTION);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void Sound_effects_use_a_free_source_and_their_own_volume_and_pitch()
    {
        // plays one sound with each source
        var sources = controller.sfxSources;
        foreach (var _ in sources)
            PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.All(sources, static source => Assert.True(source.IsPlaying));

        // without a free source, the next sound must replace that of the first source
        PlaySound(new PlayAudioData { audioClip = AudioList.BUTTON_CLICK, volume = 0.1f });
        Assert.Equal(GetClip(AudioList.BUTTON_CLICK), sources[0].Clip);

        // it must have the usual volume, because its own one only counts together with useCustomVolume
        Assert.Equal(UsualVolume, sources[0].Volume);

        // all sources are busy, so the following sounds must use the one that is freed for them
        var freedSource = sources[3];
        AssertSoundUsesItsOwnSettings(freedSource);

        // sound effects must ignore the command to stop
        StopSound(AudioList.BUTTON_CLICK, AudioType.SFX);
        Assert.True(freedSource.IsPlaying);

        AssertOnlyPitchOfEffectsChanges();
        AssertVoiceUsesSource(freedSource);
    }

    /// <summary>Changes the pitch of all sound effects, and checks that the music keeps its own.</summary>
    void AssertOnlyPitchOfEffectsChanges()
    {
        Send(new TriggerSetAudioParameters(AudioType.SFX, pitch: 0.5f));
        Assert.All(controller.sfxSources, static source => Assert.Equal(0.5f, source.PitchFactor));
        Assert.Equal(1, controller.bgmSource.PitchFactor);
    }

    /// <summary>Frees this source, and checks that the voice of a character uses it, as a sound effect does.</summary>
    static void AssertVoiceUsesSource(AudioSource source)
    {
        source.Stop();
        var voice = new AudioClip("hello", new SoundWave(new short[1000]));
        Send(new TriggerNpcAudio(new NpcAudioData { audioClip = AudioList.NONE, npcAudioClip = voice }));
        Assert.Equal(voice, source.Clip);
        Assert.True(source.IsPlaying);
    }

    /// <summary>Frees this source for a sound effect that has its own volume, pitch and priority, and checks that they are used.</summary>
    static void AssertSoundUsesItsOwnSettings(AudioSource source)
    {
        // does this several times, because the volume is a random number between 0.5 and 1
        for (var count = 0; count < 20; count++)
        {
            source.Stop();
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
            Assert.InRange(source.Volume, 0.5f, 1);
            Assert.Equal(1.2f, source.PitchFactor);
            Assert.Equal(5, source.StopPriority);
        }
    }

    [Fact]
    public void Several_ambience_sounds_play_together_and_stop_separately()
    {
        // requests three sounds, and the first of them a second time, which must change nothing
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.AMB_DISMANTLE, AudioType.AMBIENCE);
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.MAP_WIND, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.Equal([GetClip(AudioList.MAIN_AMBIENCE), GetClip(AudioList.AMB_DISMANTLE), GetClip(AudioList.MAP_WIND)],
            controller.ambienceSources.Select(static source => source.Clip));

        // stopping the first sound must not stop the others
        StopSound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Assert.Equal([false, true, true], controller.ambienceSources.Select(static source => source.IsPlaying));
    }

    [Theory]
    [InlineData("A B A", 1)]
    [InlineData("A C A", 2)]
    [InlineData("A D A", 1)]
    public void Page_sound_plays_again_only_after_a_page_with_another_sound(string visitedPages, int expectedCount)
    {
        // counts how often the sound of the pages A and B is played
        var soundCount = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound =>
        {
            if (sound.data.audioClip == AudioList.CLOUD_OPEN)
                soundCount++;
        });

        // page C has another sound, and page D has none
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
