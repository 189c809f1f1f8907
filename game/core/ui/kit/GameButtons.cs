namespace Vantor.UI.Kit;

/// <summary>Creates the game's own buttons, with sounds and prices, and adds keys and guards to them.</summary>
public static class GameButtons
{
    const float LinkHeight = 30;

    /// <summary>Creates a button with a label and an optional value beside it, such as a price.</summary>
    public static ButtonUI ActionButton(this SceneObject parent, Style style, string label, Action? action = null, string? value = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var letters = Theme.ButtonOf(style).Text with { Wraps = false };
        Text? labelText = null, valueText = null;
        var button = parent.Pressable(Theme.ButtonOf(style).Box, null, name ?? label, face =>
        {
            var row = face.Row(null, Theme.Gap, new Edges(Theme.Space, 0), "texts");
            row.Filling();
            row.Get<RowGroup>()!.Alignment = new(0.5f);
            labelText = row.Text(label, letters);
            if (value is not null)
                valueText = row.Text(value, letters);
        });
        button.Object.Sized(width, height);
        return button.Object.Add<ButtonUI>(ui =>
        {
            ui.button = button;
            ui.buttonImage = button.Object.Get<Shape>();
            ui.textButton = labelText;
            ui.valueText = valueText;
            ui.actionButton = action;
        });
    }

    /// <summary>Creates a button with a localized label. Without a width, it shares the row equally with its neighbours.</summary>
    public static ButtonUI ActionButton(this SceneObject parent, Style style, LocalizedText label, Action? action = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var button = parent.ActionButton(style, "", action, width: width, height: height, name: name ?? label.key);
        button.textButton!.Localized(label);
        if (width < 0)
            button.Object.Sized(grow: 1);
        return button;
    }

    /// <summary>Lets the Enter key press this button.</summary>
    public static ButtonUI OnEnter(this ButtonUI buttonUI, bool isDecision = false)
    {
        buttonUI.Object.Add<EnterButtonUI>(enter => (enter.button, enter.isDecision) = (buttonUI.button, isDecision));
        return buttonUI;
    }

    /// <summary>Lets the back key press this button.</summary>
    public static ButtonUI OnBack(this ButtonUI buttonUI)
    {
        buttonUI.Object.Add<BackButtonUI>(back => back.button = buttonUI.button);
        return buttonUI;
    }

    /// <summary>Protects a button that spends or gives away something: for a moment after it appears, it ignores taps that were meant for what was there
    /// before.</summary>
    /// <param name="comesWithPage">Restarts the protection each time the page opens. If the button changes its meaning later, call
    /// <see cref="Newcomer.Arrive"/>.</param>
    public static T Guarded<T>(this T buttonUI, bool comesWithPage = true) where T : ButtonUIBase
    {
        buttonUI.newcomer ??= buttonUI.Object.Add<Newcomer>(newcomer => newcomer.comesWithPage = comesWithPage);
        buttonUI.newcomer.comesWithPage = comesWithPage;
        return buttonUI;
    }

    /// <summary>Plays a sound when the button is clicked.</summary>
    public static Button Heard(this Button button, SoundName? click = null)
    {
        button.Object.Add<ButtonUI>(ui => (ui.button, ui.audioClickData.audioClip) = (button, click ?? AudioList.BUTTON_CLICK));
        return button;
    }

    /// <summary>Creates a button that copies something, and shows for a moment that it has.</summary>
    public static Button CopyButton(this SceneObject parent, Action copy, float size = 52)
    {
        var button = parent.IconButton(Style.Quiet, "copy", copy, size);
        var icon = button.Object.Find("picture")!.Get<Image>()!;
        button.Clicked.Add(() =>
        {
            icon.Picture = Icons.Get("copied");
            icon.Object.LocalScale = new(0.5f);
            icon.Object.TweenScale(Vector3.One, 0.25f, Ease.BackOut);
            icon.Object.TweenScale(Vector3.One, 0, delay: 1.2f).OnEnd = () => icon.Picture = Icons.Get("copy");
        });
        return button;
    }

    /// <summary>Creates a text that is clicked like a link.</summary>
    public static Button LinkButton(this SceneObject parent, LocalizedText label, Action action)
    {
        var link = parent.Child(label.key).Sized(height: LinkHeight, grow: 1);
        link.Add<Layer>();
        // the touch area is taller than the text, so that a finger can hit it
        link.Child("touch").Filling((LinkHeight - Theme.Finger) / 2).Add<Shape>(static shape => shape.Style = Theme.Bare);
        var text = link.Text(label, Theme.Link);
        text.Object.Filling();
        return link.Add<Button>(button =>
        {
            button.Clicked.Add(action);
            button.Look = state => text.Style = Theme.LinkOf(state);
        }).Heard();
    }
}
