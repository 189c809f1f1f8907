namespace Vantor.Audio;

public partial class AudioController
{
    const int AMBIENCE_SOURCES = 3;
    const int SFX_SOURCES = 12;

    /// <summary>Returns the world's audio controller, or creates it. It stays across scenes.</summary>
    public static AudioController Build(World world)
    {
        if (world.Scenes.Find<AudioController>() is { } present)
            return present;
        using var _ = world.BeginBuild();
        var home = new SceneObject("audio");
        home.KeepAcrossScenes();
        return home.Add<AudioController>(controller =>
        {
            controller.audioMixer = world.Audio;
            controller.audioListDictionary = ReadClips();
            controller.bgmSource = Source("music", AudioType.BGM);
            controller.ambienceSources = [.. Enumerable.Range(1, AMBIENCE_SOURCES).Select(number => Source($"ambience {number}", AudioType.AMBIENCE))];
            controller.sfxSources = [.. Enumerable.Range(1, SFX_SOURCES).Select(number => Source($"effect {number}", AudioType.SFX))];

            AudioSource Source(string name, AudioType type) => new SceneObject(name, home).Add<AudioSource>(source =>
            {
                source.Channel = controller.volumeParameters[(int)type];
                source.Volume = new AudioSourceFastSettings().defaultVolume;
                source.IsLooping = type != AudioType.SFX;
                // ads mute the master volume, but their own sounds are effects too, and must be heard
                source.IgnoresMaster = type == AudioType.SFX;
            });
        });
    }

    /// <summary>Reads the list of sounds. Each line contains a sound's name, its file and its length in seconds.</summary>
    static AudioListDictionary ReadClips()
    {
        var clips = new AudioListDictionary();
        var folder = ContentFolder.Find("waves");
        var index = Path.Combine(folder, "index.txt");
        if (!File.Exists(index))
        {
            Log.Error($"There are no sounds: {index} is missing");
            return clips;
        }
        var waves = new Dictionary<string, AudioClip>();
        foreach (var line in File.ReadLines(index))
            if (line.Split(' ') is [var use, var wave, var seconds])
            {
                if (!waves.TryGetValue(wave, out var clip))
                    waves[wave] = clip = new AudioClip(wave, float.Parse(seconds, CultureInfo.InvariantCulture),
                        () => SoundFile.Load(Path.Combine(folder, wave + ".qoa")));
                clips[use] = clip;
            }
        return clips;
    }
}
