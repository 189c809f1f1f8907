namespace Vantor.Audio;

/// <summary>Plays one sound: when it appears, or when a layout's callback says so.</summary>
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
