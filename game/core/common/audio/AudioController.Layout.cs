namespace Vantor.Audio;

public partial class AudioController
{
    const int AMBIENCE_SOURCES = 3;
    const int SFX_SOURCES = 12;

    /// <summary>Returns the world's audio controller, or creates it. It stays across scenes.</summary>
    public static AudioController GetOrCreate(World world)
    {
        if (world.Scenes.Find<AudioController>() is { } existing)
            return existing;

        // the controller's OnCreated is called at the end of this method, because it needs the audio sources
        using var _ = world.DelayComponentCreation();
        var audioObject = new SceneObject("audio");
        audioObject.KeepAcrossScenes();
        return audioObject.Add<AudioController>(controller =>
        {
            controller.audioMixer = world.Audio;
            controller.audioListDictionary = ReadClipList();
            controller.bgmSource = controller.CreateSource("music", AudioType.BGM);
            controller.ambienceSources = controller.CreateSources("ambience", AudioType.AMBIENCE, AMBIENCE_SOURCES);
            controller.sfxSources = controller.CreateSources("effect", AudioType.SFX, SFX_SOURCES);
        });
    }

    /// <summary>Creates several audio sources, so that as many sounds of this type can be heard at the same time.</summary>
    AudioSource[] CreateSources(string name, AudioType type, int count)
    {
        var sources = new AudioSource[count];
        for (var index = 0; index < count; index++)
            sources[index] = CreateSource($"{name} {index + 1}", type);
        return sources;
    }

    AudioSource CreateSource(string name, AudioType type)
    {
        var isSoundEffect = type == AudioType.SFX;
        return new SceneObject(name, parent: Object).Add<AudioSource>(source =>
        {
            source.MixerChannel = volumeParameters[(int)type];
            source.Volume = new AudioSourceFastSettings().defaultVolume;
            source.IsLooping = !isSoundEffect;

            // an ad mutes the master volume, but its own sounds are sound effects, and must be heard
            source.IgnoresMasterVolume = isSoundEffect;
        });
    }

    /// <summary>Reads the list of sounds. Each line contains a sound's name, its file and its length in seconds.</summary>
    static AudioListDictionary ReadClipList()
    {
        var clips = new AudioListDictionary();
        var folder = ContentFolder.GetSubfolderPath("waves");
        var listFile = Path.Combine(folder, "index.txt");
        if (!File.Exists(listFile))
        {
            Log.Error($"There are no sounds: {listFile} is missing");
            return clips;
        }

        // several sounds can use the same file
        var clipsByFile = new Dictionary<string, AudioClip>();
        foreach (var line in File.ReadLines(listFile))
        {
            if (line.Split(' ') is not [var soundName, var fileName, var seconds])
                continue;

            if (!clipsByFile.TryGetValue(fileName, out var clip))
            {
                clip = CreateClip(folder, fileName, float.Parse(seconds, CultureInfo.InvariantCulture));
                clipsByFile.Add(fileName, clip);
            }

            clips[soundName] = clip;
        }

        return clips;
    }

    static AudioClip CreateClip(string folder, string fileName, float seconds) =>
        new(fileName, seconds, () => QoaSoundFile.Load(Path.Combine(folder, fileName + ".qoa")));
}
