using Engine;
using Oskel.Events;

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

    public void TriggerAudio() => EventManager.Instance.DispatchEvent(new Events.TriggerAudio(config));
}
