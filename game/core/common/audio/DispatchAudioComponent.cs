namespace Vantor.Audio;

/// <summary>Plays a sound when it is created, or when a callback calls <see cref="TriggerAudio"/>.</summary>
public class DispatchAudioComponent : Component
{
    public bool onAwake;
    public PlayAudioData config = new();

    protected override void OnCreated()
    {
        if (onAwake)
            TriggerAudio();
    }

    public void TriggerAudio() => Send(new Events.TriggerAudio(config));
}
