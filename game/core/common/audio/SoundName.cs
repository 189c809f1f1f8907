namespace Vantor.Audio;

/// <summary>What a sound is known by: its recipe's name, or one of the uses in <see cref="AudioList"/>.</summary>
public readonly record struct SoundName(string Text)
{
    public static implicit operator SoundName(string text) => new(text);

    public static implicit operator SoundName(AudioList use) => new(use.ToString());
}
