namespace Vantor.UI.Kit;

/// <summary>Creates popups that ask for confirmation before an action that can't be undone.</summary>
public static class ConfirmationPopupFactory
{
    /// <summary>Creates the confirmation popup. Closing it counts as "no".</summary>
    /// <param name="key">Prefix of its texts: KEY_title, KEY_text, KEY_yes and KEY_no.</param>
    /// <param name="yes">Called after the popup was closed with "yes".</param>
    /// <param name="values">Returns the values for the text's placeholders. Called each time the popup opens.</param>
    /// <param name="endsAll">"Yes" closes all open popups, not only this one.</param>
    /// <param name="portrait">The model whose picture the popup shows.</param>
    /// <param name="picture">Returns the picture each time the popup opens, if it isn't always the same.</param>
    public static UIPage ConfirmationPopup(this SceneObject canvas, string page, string table, string key, Action yes,
        Func<object?[]>? values = null, bool endsAll = false, string portrait = "character_edgar-thoughtful-lodger", Func<Picture?>? picture = null)
    {
        Text message = null!;
        Image emblem = null!;
        var question = canvas.Child(key).FillParent().Dialog(new(table, $"{key}_title"), panel =>
        {
            emblem = panel.Emblem(Icons.Portrait(portrait), 150);
            message = panel.Message();
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(table, $"{key}_yes"), () =>
                {
                    Send(new TriggerClosePopup(closeAllPopups: endsAll));
                    yes();
                }, name: "yes");
                row.ActionButton(ButtonStyle.Buy, new LocalizedText(table, $"{key}_no"), Close, name: "no").PressOnEnter();
            });
        }, 560, Close).AsPage(page);
        question.onEnterPage.Add(() =>
        {
            message.Content = TextFormat.Fill(StringTables.Get(table, $"{key}_text"), values?.Invoke() ?? []);
            emblem.Picture = picture?.Invoke() ?? emblem.Picture;
        });
        return question;
    }

    static void Close() => Send(new TriggerClosePopup());
}
