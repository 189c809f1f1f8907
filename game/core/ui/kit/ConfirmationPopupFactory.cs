namespace Vantor.UI.Kit;

/// <summary>Creates popups that ask for confirmation before an action that can't be undone.</summary>
public static class ConfirmationPopupFactory
{
    /// <summary>Creates the confirmation popup. Closing it counts as "no".</summary>
    /// <param name="textKey">Prefix of its texts: KEY_title, KEY_text, KEY_yes and KEY_no.</param>
    /// <param name="onConfirm">Called after the popup was closed with "yes".</param>
    /// <param name="getTextValues">Returns the values for the text's placeholders. Called each time the popup opens.</param>
    /// <param name="closesAllPopups">True if "yes" closes all open popups, not only this one.</param>
    /// <param name="modelName">The model whose picture the popup shows if <paramref name="getPicture"/> is null.</param>
    /// <param name="getPicture">Returns the picture to show instead of the model. Called each time the popup opens.</param>
    public static UIPage AddConfirmationPopup(this SceneObject canvas, string pageName, string textTable, string textKey, Action onConfirm,
        Func<object?[]>? getTextValues = null, bool closesAllPopups = false,
        string modelName = "character_edgar-thoughtful-lodger", Func<Picture?>? getPicture = null)
    {
        Text message = null!;
        Image image = null!;
        var owner = canvas.AddChild(textKey).FillParent();
        var dialog = owner.AddDialog(new(textTable, $"{textKey}_title"), panel =>
        {
            image = panel.AddEmblem(Icons.GetModelPicture(modelName), size: 150);
            message = panel.AddPopupMessage();
            panel.AddRow(AddButtons);
        }, width: 560, close: ClosePopup);

        var popup = dialog.ConvertToPage(pageName);
        popup.onEnterPage.Add(UpdateContent);
        return popup;

        void AddButtons(SceneObject row)
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(textTable, $"{textKey}_yes"), Confirm, name: "yes");
            row.AddActionButton(ButtonStyle.Primary, new LocalizedText(textTable, $"{textKey}_no"), ClosePopup, name: "no").PressOnEnterKey();
        }

        void Confirm()
        {
            Send(new TriggerClosePopup(closeAllPopups: closesAllPopups));
            onConfirm();
        }

        void UpdateContent()
        {
            var text = StringTables.Get(textTable, $"{textKey}_text");
            message.Content = TextFormat.FillPlaceholders(text, getTextValues?.Invoke() ?? []);
            image.Picture = getPicture?.Invoke() ?? image.Picture;
        }
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
