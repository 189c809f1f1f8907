namespace Vantor.UI;

/// <summary>A switch that plays a sound and shows one object when on, another when off.</summary>
public class ToggleButtonUIBase : Component
{
    public Toggle toggle = null!;
    public SceneObject? toggleOn;
    public SceneObject? toggleOff;
    public PlayAudioData audioClickData = new() { audioClip = AudioList.BUTTON_CLICK, audioType = AudioType.SFX };
    public CallbackList<bool> OnToggleValueChange = new();

    protected override void OnCreated()
    {
        toggle.Changed.Add(OnValueChange);
        UpdateToggleUI();
    }

    /// <summary>Changes the switch in the same way as a tap.</summary>
    public void SetIsOn(bool isOn) => toggle.IsOn = isOn;

    public void UpdateToggleUI()
    {
        toggleOn?.SetActive(toggle.IsOn);
        toggleOff?.SetActive(!toggle.IsOn);
    }

    void OnValueChange(bool value)
    {
        UpdateToggleUI();
        Send(new TriggerAudio(audioClickData));
        OnToggleValueChange.Invoke(toggle.IsOn);
    }
}
