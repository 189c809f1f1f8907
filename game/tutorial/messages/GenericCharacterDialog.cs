namespace Vantor.UI;

/// <summary>Shows the messages of characters, one at a time. Each message chooses one of several layouts.</summary>
public partial class GenericCharacterDialog : Component
{
    /// <summary>The seconds in which a closed message fades out.</summary>
    const float FadeOutSeconds = 0.3f;

    /// <summary>The parent of the message views.</summary>
    public SceneObject container = null!;

    /// <summary>The template of the view for <see cref="CharacterDialogType.NONE"/>, and for types without a template of their own.</summary>
    public PooledTemplate<CharacterDialogView> defaultCharacterDialogView = null!;
    public Dictionary<CharacterDialogType, PooledTemplate<CharacterDialogView>> characterDialogDictionaryType = [];

    /// <summary>True to show and close messages when an event asks for it.</summary>
    public bool listenerEvents = true;

    readonly Listeners listeners = new();

    /// <summary>The view that shows the current message, and the template to which it returns. Null if no message is shown.</summary>
    (CharacterDialogView View, PooledTemplate<CharacterDialogView> Template)? current;

    /// <summary>The message that is shown now, or null.</summary>
    public DialogSettings? dialogSettings { get; private set; }

    public CharacterDialogView? currentCharacterDialogView => current?.View;

    protected override void OnEnabled()
    {
        if (listenerEvents)
            listeners.Add<TriggerShowDialog>(request => ShowDialog(request.dialogSettings)).Add<TriggerCloseDialog>(_ => CloseDialog());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Shows a message instead of the current one.</summary>
    public void ShowDialog(DialogSettings newMessage)
    {
        var previousLayout = dialogSettings?.characterDialogType;
        var newLayout = newMessage.characterDialogType;
        dialogSettings = newMessage;

        // there is a view for each layout
        var canUseCurrentView = current is not null && previousLayout == newLayout;
        if (!canUseCurrentView)
            ReplaceView(newLayout);

        var view = current!.Value.View;
        view.Fill(this, newMessage).Forget();
        view.Open();
    }

    /// <summary>Replaces the current view, if there is one, by the view for a layout.</summary>
    void ReplaceView(CharacterDialogType layout)
    {
        CloseView(secondsUntilReuse: 0);
        var template = characterDialogDictionaryType.GetValueOrDefault(layout) ?? defaultCharacterDialogView;
        var newView = template.Take(container);
        current = (newView, template);
    }

    /// <summary>Closes the current message, if there is one.</summary>
    public void CloseDialog()
    {
        if (current is null)
            return;

        // the view can show another message when it has faded out
        CloseView(secondsUntilReuse: FadeOutSeconds);
        dialogSettings = null;
        Send(new OnDialogClosed());
    }

    /// <summary>Closes the current view, if there is one, and returns it to its template for later messages.</summary>
    /// <param name="secondsUntilReuse">The seconds after which the closed view can be used again.</param>
    void CloseView(float secondsUntilReuse)
    {
        if (current is null)
            return;

        var (view, template) = current.Value;
        current = null;
        view.Close();
        template.Return(view, secondsUntilReuse);
    }
}
