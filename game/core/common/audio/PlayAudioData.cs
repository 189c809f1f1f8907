namespace Vantor.Audio;

/// <summary>A request to play a sound, with its volume, pitch and priority.</summary>
public class PlayAudioData
{
    public SoundName audioClip = AudioList.BUTTON_CLICK;
    public AudioType audioType;

    public bool useCustomVolume;
    public bool useRandomVolume;
    public float volume = 0.7f;

    /// <summary>The range from which a random volume is chosen. X is the lowest volume, Y the highest.</summary>
    public Vector2 randomVolume = new(0.5f, 1);

    public bool useCustomPitch;
    public bool useRandomPitch;
    public float pitch = 1;

    /// <summary>The range from which a random pitch is chosen. X is the lowest pitch, Y the highest.</summary>
    public Vector2 randomPitch = new(0.5f, 1.5f);

    public bool useCustomPriority;
    public int priority = AudioSource.NormalStopPriority;
}
