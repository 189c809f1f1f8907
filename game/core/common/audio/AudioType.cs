namespace Vantor.Audio;

/// <summary>Groups of sounds with their own volume. ALL is the master volume.</summary>
public enum AudioType
{
    NONE = -1,
    SFX = 0,
    BGM = 1,
    AMBIENCE = 2,
    ALL = 3,
}
