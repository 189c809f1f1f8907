namespace Vantor.Audio;

/// <summary>One sound to play, and how.</summary>
public class PlayAudioData
{
    public SoundName audioClip = AudioList.BUTTON_CLICK;
    public AudioType audioType;

    public bool useCustomVolume;
    public bool useRandomVolume;
    public float volume = 0.7f;

    /// <summary>The lowest and the highest.</summary>
    public Vector2 randomVolume = new(0.5f, 1);

    public bool useCustomPitch;
    public bool useRandomPitch;
    public float pitch = 1;

    /// <summary>The lowest and the highest.</summary>
    public Vector2 randomPitch = new(0.5f, 1.5f);

    public bool useCustomPriority;
    public int priority = AudioSource.NormalPriority;
}
