namespace Vantor;

/// <summary>Lets an element be heard when it appears.</summary>
public class AudioTransition : DelayedTransition
{
    /// <summary>Also when it disappears.</summary>
    public bool triggerOnExit;

    public PlayAudioData sound = new();

    public override void SetEvent()
    {
        if (hasEntered || triggerOnExit)
            Send(new TriggerAudio(sound));
    }
}
