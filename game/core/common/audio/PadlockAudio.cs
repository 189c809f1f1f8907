namespace Vantor.Audio;

/// <summary>Plays the sounds of opening a padlock.</summary>
public class PadlockAudio : Component
{
    public PlayAudioData toolAudio = new();
    public PlayAudioData lockAudio = new();

    public void DispatchToolAudio() => Send(new TriggerAudio(toolAudio));

    public void DispatchLockAudio() => Send(new TriggerAudio(lockAudio));
}
