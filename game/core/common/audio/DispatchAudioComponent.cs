namespace Vantor.Audio;

/// <summary>Plays a sound when <see cref="TriggerAudio"/> is called and, if <see cref="onAwake"/> is true, also when the component is created.</summary>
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
