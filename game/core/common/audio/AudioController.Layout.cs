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

        using var _ = world.DelayComponentCreation();
        var parent = new SceneObject("audio");
        parent.KeepAcrossScenes();
        return parent.Add<AudioController>(controller =>
        {
            controller.audioMixer = world.Audio;
            controller.audioListDictionary = ReadClipList();
            controller.bgmSource = Source("music", AudioType.BGM);
            controller.ambienceSources = [.. Enumerable.Range(1, AMBIENCE_SOURCES).Select(number => Source($"ambience {number}", AudioType.AMBIENCE))];
            controller.sfxSources = [.. Enumerable.Range(1, SFX_SOURCES).Select(number => Source($"effect {number}", AudioType.SFX))];

            AudioSource Source(string name, AudioType type) => new SceneObject(name, parent).Add<AudioSource>(source =>
            {
                source.MixerChannel = controller.volumeParameters[(int)type];
                source.Volume = new AudioSourceFastSettings().defaultVolume;
                source.IsLooping = type != AudioType.SFX;

                // an ad mutes the master volume. Sound effects ignore the master volume, because the ad's own sounds are played as sound effects
                source.IgnoresMasterVolume = type == AudioType.SFX;
            });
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

        var clipsByFile = new Dictionary<string, AudioClip>();
        foreach (var line in File.ReadLines(listFile))
            if (line.Split(' ') is [var soundName, var fileName, var seconds])
            {
                if (!clipsByFile.TryGetValue(fileName, out var clip))
                    clipsByFile[fileName] = clip = new AudioClip(fileName, float.Parse(seconds, CultureInfo.InvariantCulture),
                        () => QoaSoundFile.Load(Path.Combine(folder, fileName + ".qoa")));
                clips[soundName] = clip;
            }

        return clips;
    }
}
