namespace Vantor;

/// <summary>Plays a sound when an element appears.</summary>
public class AudioTransition : DelayedTransition
{
    /// <summary>True if the sound is also played when the element disappears.</summary>
    public bool triggerOnExit;

    public PlayAudioData sound = new();

    public override void SetEvent()
    {
        if (hasEntered || triggerOnExit)
            Send(new TriggerAudio(sound));
    }
}
