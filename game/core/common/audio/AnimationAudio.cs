namespace Vantor.Audio;

/// <summary>Sounds whenever an animation state begins: its <see cref="Enter"/> is the state's entry callback.</summary>
public class AnimationAudio
{
    public PlayAudioData audioData = new();

    public void Enter() => Send(new TriggerAudio(audioData));
}
