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

    static void PlaySound(AudioList id, AudioType type, Action<PlayAudioData>? configure = null)
    {
        var data = new PlayAudioData { audioClip = id, audioType = type };
        configure?.Invoke(data);
        Send(new TriggerAudio(data));
    }

    static void StopSound(AudioList id, AudioType type) => Send(new TriggerAudio(new PlayAudioData { audioClip = id, audioType = type }, mustStop: true));

    AudioClip GetClip(AudioList id) => controller.audioListDictionary[id];

    (float, float, float, float) ChannelVolumes => (World.Audio.GetChannelDecibels("SFXVolume"), World.Audio.GetChannelDecibels("BGMVolume"),
        World.Audio.GetChannelDecibels("AmbienceVolume"), World.Audio.GetChannelDecibels("MasterVolume"));

    [Fact]
    public void Channel_volumes_follow_the_player_settings_and_ads_mute_the_master_volume()
    {
        var configs = GameData.PlayerConfigs;
        configs.enabledMusic = false;
        StepWorld();
        Assert.Equal((0, -80, 0, 0), ChannelVolumes);
        Send(new OnShowAdStart("here", default));
        configs.enabledMusic = true;
        configs.enabledSound = false;
        StepWorld();
        Assert.Equal((-80, 0, 0, -80), ChannelVolumes);
        Send(new OnShowAdEnd("here", default, true));
        Assert.Equal((-80, 0, 0, 0), ChannelVolumes);
        Assert.True(controller.initializationState.Data
            is { hasStartedInitialization: true, hasCompletedInitialization: true, hasSuccessfullyInitialized: true });
    }

    [Fact]
    public void Ads_mute_music_and_ambience_but_not_sound_effects()
    {
        World.Audio.HasOutputDevice = true;
        foreach (var id in (AudioList[])[AudioList.MAIN_BGM, AudioList.MAIN_AMBIENCE, AudioList.LEVEL_UP])
            controller.audioListDictionary[id] = new("steady", new SoundWave([.. Enumerable.Repeat<short>(16384, 4 * SoundWave.SampleRate)]));
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.InRange(Hear(), 0.01f, 1);
        Send(new OnShowAdStart("here", default));
        Hear();
        Assert.InRange(Hear(), 0, 0.001f);
        PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.InRange(Hear(), 0.01f, 1);

        float Hear()
        {
            var piece = new float[SoundWave.SampleRate];
            World.Audio.Mix(piece);
            return piece.Max(MathF.Abs);
        }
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
        foreach (var (loudness, decibels) in (ReadOnlySpan<(float, float)>)[(0.1f, -20), (1, 0)])
        {
            Send(new TriggerSetAudioParameters(AudioType.BGM, loudness: loudness));
            StepWorld(60);
            Assert.Equal(decibels, World.Audio.GetChannelDecibels("BGMVolume"), 0.01f);
        }
    }

    [Fact]
    public void Music_fades_between_tracks_and_the_last_requested_track_plays()
    {
        var source = controller.bgmSource;
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        Assert.True(source.IsPlaying);
        Assert.Equal(0f, source.Volume);
        StepWorld(31);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        StepWorld(10);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
        PlaySound(AudioList.MAIN_AUCTION, AudioType.BGM);
        StepWorld(45);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0f, source.Volume);
        PlaySound(AudioList.MAIN_HAUL, AudioType.BGM);
        PlaySound(AudioList.MAIN_BGM, AudioType.BGM);
        StepWorld(100);
        Assert.Equal(GetClip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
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
        foreach (var _ in controller.sfxSources)
            PlaySound(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.All(controller.sfxSources, static source => Assert.True(source.IsPlaying));
        PlaySound(AudioList.BUTTON_CLICK, AudioType.SFX, static data => data.volume = 0.1f);
        Assert.Equal(GetClip(AudioList.BUTTON_CLICK), controller.sfxSources[0].Clip);
        Assert.Equal(0.8f, controller.sfxSources[0].Volume);
        controller.sfxSources[3].Stop();
        for (var time = 0; time < 20; time++)
        {
            controller.sfxSources[3].Stop();
            PlaySound(AudioList.BUTTON_CLICK, AudioType.SFX, static data =>
                (data.useCustomVolume, data.useRandomVolume, data.useCustomPitch, data.pitch, data.useCustomPriority, data.priority) =
                    (true, true, true, 1.2f, true, 5));
            Assert.InRange(controller.sfxSources[3].Volume, 0.5f, 1);
            Assert.Equal(1.2f, controller.sfxSources[3].PitchFactor);
            Assert.Equal(5, controller.sfxSources[3].StopPriority);
        }

        StopSound(AudioList.BUTTON_CLICK, AudioType.SFX);
        Assert.True(controller.sfxSources[3].IsPlaying);
        Send(new TriggerSetAudioParameters(AudioType.SFX, 0.5f));
        Assert.All(controller.sfxSources, static source => Assert.Equal(0.5f, source.PitchFactor));
        Assert.Equal(1, controller.bgmSource.PitchFactor);
        var voice = new AudioClip("hello", new SoundWave(new short[1000]));
        controller.sfxSources[2].Stop();
        Send(new TriggerNpcAudio(new NpcAudioData { audioClip = AudioList.NONE, npcAudioClip = voice }));
        Assert.Equal(voice, controller.sfxSources[2].Clip);
        Assert.True(controller.sfxSources[2].IsPlaying);
    }

    [Fact]
    public void Several_ambience_sounds_play_together_and_stop_separately()
    {
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.AMB_DISMANTLE, AudioType.AMBIENCE);
        PlaySound(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        PlaySound(AudioList.MAP_WIND, AudioType.AMBIENCE);
        StepWorld(60);
        Assert.Equal([GetClip(AudioList.MAIN_AMBIENCE), GetClip(AudioList.AMB_DISMANTLE), GetClip(AudioList.MAP_WIND)],
            controller.ambienceSources.Select(static source => source.Clip));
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
        EventManager.Instance.AddListener<TriggerAudio>(e => soundCount += e.data.audioClip == AudioList.CLOUD_OPEN ? 1 : 0);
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
