namespace Vantor.Audio;

/// <summary>Plays all sounds of the game. They are requested by events, such as <see cref="TriggerAudio"/>.</summary>
public partial class AudioController : Component
{
    const float BGM_FADE_DURATION = 0.5f;
    const float AMBIENCE_FADE_DURATION = 0.8f;
    const float MIN_VOLUME = 0.0001f;
    const float MAX_VOLUME = 1;

    /// <summary>Speed at which the music's volume changes. 1 means from silence to full volume in one second.</summary>
    const float MusicLoudnessSpeed = 1.2f;

    readonly Dictionary<AudioSource, AudioSourceFastSettings> sourcesSettings = [];

    /// <summary>The clip that each looping audio source plays, or will play after the current fade.</summary>
    readonly Dictionary<AudioSource, AudioClip?> targetClips = [];

    readonly string[] volumeParameters = ["SFXVolume", "BGMVolume", "AmbienceVolume", AudioMixer.MasterChannel];
    readonly Listeners listeners = new();

    /// <summary>The volume of the music as a fraction of its normal volume, now and after the current fade.</summary>
    float musicLoudness = 1, targetMusicLoudness = 1;

    public AudioMixer audioMixer = null!;
    public AudioSource bgmSource = null!;
    public AudioSource[] ambienceSources = [];
    public AudioSource[] sfxSources = [];
    public AudioListDictionary audioListDictionary = [];
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();
    public RuntimeSystemInitializedScriptable initializationState = new(nameof(AudioController));

    protected override void OnCreated()
    {
        // remembers the default settings of each source, because a sound can replace them
        AudioSource[] allSources = [bgmSource, .. ambienceSources, .. sfxSources];
        foreach (var source in allSources)
            sourcesSettings.Add(source, new AudioSourceFastSettings(source.Volume, source.PitchFactor, source.StopPriority));

        // an ad may have muted all sounds, and ended before this controller existed
        SetMixerGroupVolume(AudioType.ALL, MAX_VOLUME);
    }

    protected override void OnEnabled() => listeners
        .Add<OnShowAdStart>(OnAdStart)
        .Add<OnShowAdEnd>(OnAdEnd)
        .Add<TriggerAudio>(TriggerPlayAudio)
        .Add<TriggerNpcAudio>(PlayNpcAudio)
        .Add<TriggerSetAudioParameters>(TriggerSetAudioParameters);

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        targetClips.Clear();
    }

    protected override void OnStarted() => StartRoutine(Initialize());

    IEnumerator Initialize()
    {
        initializationState.ResetScriptable();
        initializationState.Data.hasStartedInitialization = true;
        yield return WaitEndOfFrame.Instance;
        initializationState.Data.hasCompletedInitialization = true;
        initializationState.Data.hasSuccessfullyInitialized = true;
    }

    protected override void OnStep()
    {
        var maxChange = MusicLoudnessSpeed * World.Time.UnscaledDeltaSeconds;
        musicLoudness += Math.Clamp(targetMusicLoudness - musicLoudness, -maxChange, maxChange);
        SetMixerMuted();
    }

    /// <summary>Sets the volumes of music, sound effects and ambience. Those that the player has switched off are muted.</summary>
    void SetMixerMuted()
    {
        var configs = playerConfigsScriptable.Get()?.Data;
        if (configs is null)
            return;

        var musicVolume = MAX_VOLUME * musicLoudness;
        SetMixerGroupVolume(AudioType.BGM, configs.enabledMusic ? musicVolume : MIN_VOLUME);
        SetMixerGroupVolume(AudioType.SFX, configs.enabledSound ? MAX_VOLUME : MIN_VOLUME);
        SetMixerGroupVolume(AudioType.AMBIENCE, configs.enabledAmbience ? MAX_VOLUME : MIN_VOLUME);
    }

    /// <summary>Sets the volume of all sounds of one type.</summary>
    /// <param name="value">The volume from <see cref="MIN_VOLUME"/>, which can't be heard, to <see cref="MAX_VOLUME"/>.</param>
    void SetMixerGroupVolume(AudioType type, float value) =>
        audioMixer.SetChannelDecibels(volumeParameters[(int)type], 20 * MathF.Log10(Math.Clamp(value, MIN_VOLUME, MAX_VOLUME)));

    void OnAdStart(OnShowAdStart e) => SetMixerGroupVolume(AudioType.ALL, MIN_VOLUME);

    void OnAdEnd(OnShowAdEnd e) => SetMixerGroupVolume(AudioType.ALL, MAX_VOLUME);

    void TriggerPlayAudio(TriggerAudio e)
    {
        if (e.mustStop)
            StopAudio(e.data);
        else
            PlayAudio(e.data);
    }

    void PlayAudio(PlayAudioData data)
    {
        switch (data.audioType)
        {
            case AudioType.SFX:
                PlaySFX(data);
                break;
            case AudioType.AMBIENCE:
                PlayAmbience(data);
                break;
            case AudioType.BGM:
                PlayBGM(data);
                break;
        }
    }

    /// <summary>Stops an ambience sound or the music. A sound effect can't be stopped.</summary>
    void StopAudio(PlayAudioData data)
    {
        if (data.audioType == AudioType.AMBIENCE)
            StopAmbience(data);
        else if (data.audioType == AudioType.BGM)
            Stop(bgmSource);
    }

    void PlaySFX(PlayAudioData data)
    {
        var source = GetUnusedSource(sfxSources);
        SetAudioSourceBasedOnConfig(data, source);
        source.Play();
    }

    void PlayNpcAudio(TriggerNpcAudio e)
    {
        var source = GetUnusedSource(sfxSources);
        SetAudioSourceBasedOnConfig(e.audio, source);
        source.Clip = e.audio.npcAudioClip;
        source.Play();
    }

    /// <summary>Fades out the current music and fades in the new one. A new request replaces one that is still fading.</summary>
    void PlayBGM(PlayAudioData data)
    {
        var isAlreadyPlaying = targetClips.GetValueOrDefault(bgmSource) == GetClip(data);
        if (!isAlreadyPlaying)
            ChangeClip(bgmSource, data, BGM_FADE_DURATION);
    }

    /// <summary>Adds an ambience sound, unless it is already playing.</summary>
    void PlayAmbience(PlayAudioData data)
    {
        var clip = GetClip(data);
        var isAlreadyPlaying = clip is not null && Array.Exists(ambienceSources, source => targetClips.GetValueOrDefault(source) == clip);
        if (!isAlreadyPlaying)
            ChangeClip(GetUnusedSource(ambienceSources), data, AMBIENCE_FADE_DURATION);
    }

    void StopAmbience(PlayAudioData data)
    {
        var clip = GetClip(data);
        foreach (var source in ambienceSources)
            if (targetClips.GetValueOrDefault(source) == clip)
                Stop(source);
    }

    void Stop(AudioSource source)
    {
        CancelClipChange(source);
        targetClips.Remove(source);
        source.Stop();
        source.Clip = null;
    }

    void ChangeClip(AudioSource source, PlayAudioData data, float fadeSeconds)
    {
        CancelClipChange(source);
        targetClips[source] = GetClip(data);
        StartRoutine(source.Object.Name, FadeToNewClip(source, data, fadeSeconds));
    }

    void CancelClipChange(AudioSource source)
    {
        StopRoutine(source.Object.Name);
        World.Tweens.Kill(source);
    }

    /// <summary>Fades out the clip that is playing, and fades in the new one after a pause. Each of these three steps takes the same time.</summary>
    IEnumerator FadeToNewClip(AudioSource source, PlayAudioData data, float fadeSeconds)
    {
        if (source.IsPlaying)
        {
            yield return FadeVolume(source, 0, fadeSeconds, Ease.QuadOut);
            yield return new WaitRealSeconds(fadeSeconds);
        }

        SetAudioSourceBasedOnConfig(data, source);
        var finalVolume = source.Volume;
        source.Volume = 0;
        source.Play();
        yield return FadeVolume(source, finalVolume, fadeSeconds, Ease.QuadIn);
    }

    static Tween FadeVolume(AudioSource source, float volume, float seconds, Ease ease) =>
        source.TweenValue(() => source.Volume, volume, value => source.Volume = value, seconds, ease, unscaled: true);

    /// <summary>Returns the first audio source that isn't playing. If all are playing, returns the first one.</summary>
    static AudioSource GetUnusedSource(AudioSource[] sources)
    {
        foreach (var source in sources)
            if (!source.IsPlaying)
                return source;
        return sources[0];
    }

    AudioClip? GetClip(PlayAudioData data)
    {
        if (!audioListDictionary.TryGetValue(data.audioClip, out var clip) && data.audioClip != AudioList.NONE)
            Log.Warning($"There is no sound \"{data.audioClip.Text}\"");
        return clip;
    }

    /// <summary>Prepares an audio source to play a sound with the volume, pitch and priority that were requested.</summary>
    void SetAudioSourceBasedOnConfig(PlayAudioData data, AudioSource source)
    {
        var settings = sourcesSettings[source];
        source.Clip = GetClip(data);
        source.StopPriority = data.useCustomPriority ? data.priority : settings.defaultPriority;
        source.PitchFactor = ChooseValue(data.useCustomPitch, data.useRandomPitch, data.randomPitch, data.pitch, settings.defaultPitch);
        source.Volume = ChooseValue(data.useCustomVolume, data.useRandomVolume, data.randomVolume, data.volume, settings.defaultVolume);
    }

    static float ChooseValue(bool isCustom, bool isRandom, Vector2 range, float customValue, float defaultValue)
    {
        if (!isCustom)
            return defaultValue;
        return isRandom ? MyRandom.Range(range.X, range.Y) : customValue;
    }

    /// <summary>Changes the pitch of all sounds of one type. Music also becomes gradually louder or quieter.</summary>
    void TriggerSetAudioParameters(TriggerSetAudioParameters change)
    {
        switch (change.audioType)
        {
            case AudioType.SFX:
                SetPitch(sfxSources, change.pitch);
                break;
            case AudioType.AMBIENCE:
                SetPitch(ambienceSources, change.pitch);
                break;
            case AudioType.BGM:
                bgmSource.PitchFactor = change.pitch;
                targetMusicLoudness = change.loudness;
                break;
        }
    }

    static void SetPitch(AudioSource[] sources, float pitch)
    {
        foreach (var source in sources)
            source.PitchFactor = pitch;
    }

    /// <summary>The clip of each sound, by name.</summary>
    public sealed class AudioListDictionary : Dictionary<SoundName, AudioClip>;

    /// <summary>Default volume, pitch and priority of an audio source. A request to play a sound can replace them.</summary>
    public sealed record AudioSourceFastSettings(float defaultVolume = 0.8f, float defaultPitch = 1, int defaultPriority = AudioSource.NormalStopPriority);
}
