namespace Vantor.UI;

/// <summary>Shows the messages of characters, one at a time. Each message chooses one of several layouts.</summary>
public partial class GenericCharacterDialog : Component
{
    /// <summary>The seconds in which a closed message fades out.</summary>
    const float ReleaseSeconds = 0.3f;

    /// <summary>The parent of the message views.</summary>
    public SceneObject container = null!;

    /// <summary>The template of the view for <see cref="CharacterDialogType.NONE"/>, and for types without a template of their own.</summary>
    public PooledTemplate<CharacterDialogView> defaultCharacterDialogView = null!;
    public Dictionary<CharacterDialogType, PooledTemplate<CharacterDialogView>> characterDialogDictionaryType = [];

    /// <summary>True to show and close messages when an event asks for it.</summary>
    public bool listenerEvents = true;

    readonly Listeners listeners = new();
    (CharacterDialogView View, PooledTemplate<CharacterDialogView> Template)? current;

    public DialogSettings? dialogSettings { get; private set; }

    public CharacterDialogView? currentCharacterDialogView => current?.View;

    protected override void OnEnabled()
    {
        if (listenerEvents)
            listeners.Add<TriggerShowDialog>(e => ShowDialog(e.dialogSettings)).Add<TriggerCloseDialog>(_ => CloseDialog());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    public void ShowDialog(DialogSettings dialogSettings)
    {
        var previous = this.dialogSettings;
        this.dialogSettings = dialogSettings;
        if (previous is null || current is null || previous.characterDialogType != dialogSettings.characterDialogType)
        {
            ReleaseView(0);
            var template = characterDialogDictionaryType.GetValueOrDefault(dialogSettings.characterDialogType) ?? defaultCharacterDialogView;
            current = (template.Take(container), template);
        }

        current!.Value.View.Fill(this, dialogSettings).Forget();
        current!.Value.View.Open();
    }

    public void CloseDialog()
    {
        if (current is null)
            return;

        ReleaseView(ReleaseSeconds);
        dialogSettings = null;
        Send(new OnDialogClosed());
    }

    void ReleaseView(float delay)
    {
        if (current is not var (view, template))
            return;

        current = null;
        view.Close();
        template.Return(view, delay);
    }
}
