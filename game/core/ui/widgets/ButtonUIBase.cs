namespace Vantor.UI;

/// <summary>Base of the game's buttons: a click is heard, and a button that is off looks so.</summary>
public class ButtonUIBase : Component
{
    public Button button = null!;

    /// <summary>What takes the button's colour.</summary>
    public Graphic? buttonImage;
    public PlayAudioData audioClickData = new() { audioClip = AudioList.BUTTON_CLICK, audioType = AudioType.SFX };
    public Colour disabledColor = new(200 / 255f, 200 / 255f, 200 / 255f);

    /// <summary>The colour when on; taken over from the image at the first change.</summary>
    public Colour? originalColor;

    /// <summary>Guards a button that may come up where another one was a moment ago.</summary>
    public Newcomer? newcomer;

    protected override void OnStarted()
    {
        button.Clicked.Remove(TakeTap);
        button.Clicked.Add(TakeTap);
    }

    void TakeTap()
    {
        if (newcomer?.IsGrowing != true)
            OnClick();
    }

    public virtual void SetEnabled(bool enabled)
    {
        originalColor ??= buttonImage?.Tint;
        if (!enabled)
            SetColor(disabledColor);
        else if (originalColor is { } colour)
            SetColor(colour);
        button.Interactable = enabled;
    }

    public virtual void SetColor(Colour color)
    {
        if (buttonImage is not null)
            buttonImage.Tint = color;
    }

    public virtual void OnClick() => Send(new TriggerAudio(audioClickData));

    public void SetInteractable(bool interactable) => button.Interactable = interactable;

    public Button GetButton() => button;

    public void ChangeClickSound(PlayAudioData audioData) => audioClickData = audioData;
}
