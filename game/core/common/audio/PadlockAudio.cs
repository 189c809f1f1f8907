namespace Vantor.Audio;

/// <summary>What is heard while a padlock is opened.</summary>
public class PadlockAudio : Component
{
    public PlayAudioData toolAudio = new();
    public PlayAudioData lockAudio = new();

    public void DispatchToolAudio() => Send(new TriggerAudio(toolAudio));

    public void DispatchLockAudio() => Send(new TriggerAudio(lockAudio));
}
