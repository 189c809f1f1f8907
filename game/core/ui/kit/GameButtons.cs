namespace Vantor.UI.Kit;

/// <summary>Buttons that are heard, know prices, and pay with ads.</summary>
public static class GameButtons
{
    const float LinkHeight = 30;

    /// <summary>A button with a label and, beside it, a value such as a price.</summary>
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

    /// <summary>A button with a text of the tables, as wide as its neighbours.</summary>
    public static ButtonUI ActionButton(this SceneObject parent, Style style, LocalizedText label, Action? action = null, float width = -1, float height = Theme.ButtonHeight, string? name = null)
    {
        var button = parent.ActionButton(style, "", action, width: width, height: height, name: name ?? label.key);
        button.textButton!.Localized(label);
        if (width < 0)
            button.Object.Sized(grow: 1);
        return button;
    }

    /// <summary>Makes it the button that Enter presses.</summary>
    public static ButtonUI OnEnter(this ButtonUI one, bool isDecision = false)
    {
        one.Object.Add<EnterButtonUI>(enter => (enter.button, enter.isDecision) = (one.button, isDecision));
        return one;
    }

    /// <summary>Makes it the button that the back key presses.</summary>
    public static ButtonUI OnBack(this ButtonUI one)
    {
        one.Object.Add<BackButtonUI>(back => back.button = one.button);
        return one;
    }

    /// <summary>Lets a button that gives something away, or costs something, take no tap that was meant for what stood in its place before.</summary>
    /// <param name="comesWithPage">It is another one each time that its page opens. What else makes it another one says so by <see cref="Newcomer.Arrive"/>.</param>
    public static T Guarded<T>(this T one, bool comesWithPage = true) where T : ButtonUIBase
    {
        one.newcomer ??= one.Object.Add<Newcomer>(newcomer => newcomer.comesWithPage = comesWithPage);
        one.newcomer.comesWithPage = comesWithPage;
        return one;
    }

    /// <summary>Lets a plain button be heard like all others.</summary>
    public static Button Heard(this Button button, SoundName? click = null)
    {
        button.Object.Add<ButtonUI>(ui => (ui.button, ui.audioClickData.audioClip) = (button, click ?? AudioList.BUTTON_CLICK));
        return button;
    }

    /// <summary>Copies something, and shows for a moment that it has.</summary>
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

    /// <summary>A text that leads somewhere.</summary>
    public static Button LinkButton(this SceneObject parent, LocalizedText label, Action action)
    {
        var link = parent.Child(label.key).Sized(height: LinkHeight, grow: 1);
        link.Add<Layer>();
        // a finger may touch above and below the letters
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
