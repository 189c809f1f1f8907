namespace Vantor.UI;

/// <summary>Base class of the game's buttons. They play a sound when clicked, and have another colour when disabled.</summary>
public class ButtonUIBase : Component
{
    public Button button = null!;

    /// <summary>The graphic that shows the button's colour.</summary>
    public Graphic? buttonImage;
    public PlayAudioData audioClickData = new() { audioClip = AudioList.BUTTON_CLICK, audioType = AudioType.SFX };

    /// <summary>Tint of the disabled button.</summary>
    public Colour disabledColor = new(200 / 255f, 200 / 255f, 200 / 255f);

    /// <summary>Colour of the enabled button. It is read from the image when <see cref="SetEnabled"/> is first called.</summary>
    public Colour? originalColor;

    /// <summary>Optional guard that makes the button ignore accidental taps.</summary>
    public AccidentalTapGuard? tapGuard;

    /// <summary>Sets the button and its background. The disabled button gets no tint, because this background already turns grey.</summary>
    /// <param name="boxButton">A button from <see cref="Kit.ButtonFactory.AddBoxButton"/>.</param>
    public void SetButtonAndBackground(Button boxButton)
    {
        button = boxButton;
        buttonImage = boxButton.Object.Get<BoxGraphic>();
        disabledColor = Colour.White;
    }

    protected override void OnStarted() => button.Clicked.Add(HandleClick);

    void HandleClick()
    {
        if (tapGuard?.IsBlockingTaps != true)
            OnClick();
    }

    /// <summary>Enables or disables the button, and changes its colour accordingly.</summary>
    public virtual void SetEnabled(bool enabled)
    {
        originalColor ??= buttonImage?.Tint;
        var colour = enabled ? originalColor : disabledColor;
        if (colour is not null)
            SetColor(colour.Value);
        button.IsInteractable = enabled;
    }

    public virtual void SetColor(Colour color)
    {
        if (buttonImage is not null)
            buttonImage.Tint = color;
    }

    public virtual void OnClick() => Send(new TriggerAudio(audioClickData));

    /// <summary>Enables or disables the button without changing its colour.</summary>
    public void SetInteractable(bool interactable) => button.IsInteractable = interactable;

    public Button GetButton() => button;

    public void ChangeClickSound(PlayAudioData audioData) => audioClickData = audioData;
}
