namespace Vantor.Audio;

/// <summary>Plays a sound when an animation state begins. Use <see cref="Enter"/> as the state's entry callback.</summary>
public class AnimationAudio
{
    public PlayAudioData audioData = new();

    public void Enter() => Send(new TriggerAudio(audioData));
}
