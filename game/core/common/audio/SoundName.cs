namespace Vantor.Audio;

/// <summary>The name of a sound: a member of <see cref="AudioList"/>, or a name from the sound files in content/sounds.</summary>
public readonly record struct SoundName(string Text)
{
    public static implicit operator SoundName(string text) => new(text);

    public static implicit operator SoundName(AudioList soundId) => new(soundId.ToString());
}
