namespace Vantor;

/// <summary>Plays a sound when an element appears.</summary>
public class AudioTransition : DelayedTransition
{
    /// <summary>Plays the sound when the element disappears too.</summary>
    public bool triggerOnExit;

    public PlayAudioData sound = new();

    public override void SetEvent()
    {
        if (hasEntered || triggerOnExit)
            Send(new TriggerAudio(sound));
    }
}
