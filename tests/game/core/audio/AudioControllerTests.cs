namespace Tests.Game.Core.Audio;

public sealed class AudioControllerTests : WorldTest
{
    readonly AudioController controller;

    public AudioControllerTests()
    {
        controller = AudioController.Build(World);
        Step(2);
    }

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    static void Play(AudioList id, AudioType type, Action<PlayAudioData>? configure = null)
    {
        var data = new PlayAudioData { audioClip = id, audioType = type };
        configure?.Invoke(data);
        Send(new TriggerAudio(data));
    }

    static void Stop(AudioList id, AudioType type) => Send(new TriggerAudio(new PlayAudioData { audioClip = id, audioType = type }, mustStop: true));

    AudioClip Clip(AudioList id) => controller.audioListDictionary[id];

    (float, float, float, float) Volumes => (World.Audio.GetVolume("SFXVolume"), World.Audio.GetVolume("BGMVolume"),
        World.Audio.GetVolume("AmbienceVolume"), World.Audio.GetVolume("MasterVolume"));

    [Fact]
    public void Volumes_follow_the_players_settings_and_an_ad_silences_everything()
    {
        var configs = DataContainers.Get<RuntimePlayerConfigsScriptable>().Data;
        configs.enabledMusic = false;
        Step();
        Assert.Equal((0, -80, 0, 0), Volumes);
        Send(new OnShowAdStart("here", default));
        (configs.enabledMusic, configs.enabledSound) = (true, false);
        Step();
        Assert.Equal((-80, 0, 0, -80), Volumes);
        Send(new OnShowAdEnd("here", default, true));
        Assert.Equal((-80, 0, 0, 0), Volumes);
        Assert.True(controller.initializationState.Data
            is { hasStartedInitialization: true, hasCompletedInitialization: true, hasSuccessfullyInitialized: true });
    }

    [Fact]
    public void During_a_play_it_is_heard_itself_and_neither_music_nor_air()
    {
        World.Audio.HasOutput = true;
        foreach (var id in (AudioList[])[AudioList.MAIN_BGM, AudioList.MAIN_AMBIENCE, AudioList.LEVEL_UP])
            controller.audioListDictionary[id] = new("steady", new Wave([.. Enumerable.Repeat<short>(16384, 4 * Wave.Rate)]));
        Play(AudioList.MAIN_BGM, AudioType.BGM);
        Play(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Step(60);
        Assert.InRange(Hear(), 0.01f, 1);
        Send(new OnShowAdStart("here", default));
        Hear();
        Assert.InRange(Hear(), 0, 0.001f);
        Play(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.InRange(Hear(), 0.01f, 1);

        float Hear()
        {
            var piece = new float[Wave.Rate];
            World.Audio.Mix(piece);
            return piece.Max(MathF.Abs);
        }
    }

    [Fact]
    public void A_game_that_begins_afresh_before_a_play_has_ended_has_its_music()
    {
        Send(new OnShowAdStart("here", default));
        controller.Object.Destroy();
        Step();
        AudioController.Build(World);
        Assert.Equal(0, World.Audio.GetVolume("MasterVolume"));
    }

    [Fact]
    public void Music_grows_quiet_for_a_tense_moment_and_comes_back()
    {
        foreach (var (loudness, decibels) in (ReadOnlySpan<(float, float)>)[(0.1f, -20), (1, 0)])
        {
            Send(new TriggerSetAudioParameters(AudioType.BGM, loudness: loudness));
            Step(60);
            Assert.Equal(decibels, World.Audio.GetVolume("BGMVolume"), 0.01f);
        }
    }

    [Fact]
    public void Music_fades_over_and_the_one_asked_for_last_stays()
    {
        var source = controller.bgmSource;
        Play(AudioList.MAIN_BGM, AudioType.BGM);
        Assert.Equal((true, 0f), (source.IsPlaying, source.Volume));
        Step(31);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
        Play(AudioList.MAIN_BGM, AudioType.BGM);
        Step(10);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
        Play(AudioList.MAIN_AUCTION, AudioType.BGM);
        Step(45);
        Assert.Equal((Clip(AudioList.MAIN_BGM), 0f), (source.Clip, source.Volume));
        Play(AudioList.MAIN_HAUL, AudioType.BGM);
        Play(AudioList.MAIN_BGM, AudioType.BGM);
        Step(100);
        Assert.Equal(Clip(AudioList.MAIN_BGM), source.Clip);
        Assert.Equal(0.8f, source.Volume, 1e-3f);
        Play(AudioList.MAIN_AUCTION, AudioType.BGM);
        Stop(AudioList.MAIN_AUCTION, AudioType.BGM);
        Step(100);
        Assert.False(source.IsPlaying);
        Play(AudioList.MAIN_AUCTION, AudioType.BGM);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void An_effect_takes_a_silent_source_or_the_first_and_its_own_settings()
    {
        foreach (var _ in controller.sfxSources)
            Play(AudioList.LEVEL_UP, AudioType.SFX);
        Assert.All(controller.sfxSources, static source => Assert.True(source.IsPlaying));
        Play(AudioList.BUTTON_CLICK, AudioType.SFX, static data => data.volume = 0.1f);
        Assert.Equal((Clip(AudioList.BUTTON_CLICK), 0.8f), (controller.sfxSources[0].Clip, controller.sfxSources[0].Volume));
        controller.sfxSources[3].Stop();
        for (var time = 0; time < 20; time++)
        {
            controller.sfxSources[3].Stop();
            Play(AudioList.BUTTON_CLICK, AudioType.SFX, static data =>
                (data.useCustomVolume, data.useRandomVolume, data.useCustomPitch, data.pitch, data.useCustomPriority, data.priority) =
                    (true, true, true, 1.2f, true, 5));
            Assert.InRange(controller.sfxSources[3].Volume, 0.5f, 1);
            Assert.Equal((1.2f, 5), (controller.sfxSources[3].Pitch, controller.sfxSources[3].Priority));
        }
        Stop(AudioList.BUTTON_CLICK, AudioType.SFX);
        Assert.True(controller.sfxSources[3].IsPlaying);
        Send(new TriggerSetAudioParameters(AudioType.SFX, 0.5f));
        Assert.All(controller.sfxSources, static source => Assert.Equal(0.5f, source.Pitch));
        Assert.Equal(1, controller.bgmSource.Pitch);
        var voice = new AudioClip("hello", new Wave(new short[1000]));
        controller.sfxSources[2].Stop();
        Send(new TriggerNpcAudio(new NpcAudioData { audioClip = AudioList.NONE, npcAudioClip = voice }));
        Assert.Equal((voice, true), (controller.sfxSources[2].Clip, controller.sfxSources[2].IsPlaying));
    }

    [Fact]
    public void Ambience_lies_in_layers_and_each_stops_alone()
    {
        Play(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Play(AudioList.AMB_DISMANTLE, AudioType.AMBIENCE);
        Play(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Play(AudioList.MAP_WIND, AudioType.AMBIENCE);
        Step(60);
        Assert.Equal([Clip(AudioList.MAIN_AMBIENCE), Clip(AudioList.AMB_DISMANTLE), Clip(AudioList.MAP_WIND)],
            controller.ambienceSources.Select(static source => source.Clip));
        Stop(AudioList.MAIN_AMBIENCE, AudioType.AMBIENCE);
        Assert.Equal([false, true, true], controller.ambienceSources.Select(static source => source.IsPlaying));
    }

    [Theory]
    [InlineData("A B A", 1)]
    [InlineData("A C A", 2)]
    [InlineData("A D A", 1)]
    public void A_page_sounds_when_the_player_comes_to_it_from_elsewhere(string visitedPages, int expectedCount)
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
