namespace Vantor.UI.Kit;

/// <summary>Questions before what can't be undone.</summary>
public static class Questions
{
    /// <summary>Builds the popup that asks. Whoever closes it has said no, and is back where he was.</summary>
    /// <param name="key">Its texts are KEY_title, KEY_text, KEY_yes and KEY_no.</param>
    /// <param name="yes">Called once the question is gone.</param>
    /// <param name="values">What belongs into the text, whenever it opens.</param>
    /// <param name="endsAll">The popup about which it asks closes with a yes, too.</param>
    /// <param name="portrait">Of whom or what it is about.</param>
    /// <param name="picture">That, where it is another thing each time.</param>
    public static UIPage Question(this SceneObject canvas, string page, string table, string key, Action yes, Func<object?[]>? values = null, bool endsAll = false, string portrait = "character_edgar-thoughtful-lodger", Func<Picture?>? picture = null)
    {
        Text message = null!;
        Image emblem = null!;
        var question = canvas.Child(key).Filling().Dialog(new(table, $"{key}_title"), panel =>
        {
            emblem = panel.Emblem(Icons.Portrait(portrait), 150);
            message = panel.Message();
            panel.Row(row =>
            {
                row.ActionButton(Style.Quiet, new LocalizedText(table, $"{key}_yes"), () =>
                {
                    Send(new TriggerClosePopup(closeAllPopups: endsAll));
                    yes();
                }, name: "yes");
                row.ActionButton(Style.Buy, new LocalizedText(table, $"{key}_no"), Close, name: "no").OnEnter();
            });
        }, 560, Close).Page(page);
        question.onEnterPage.Add(() =>
        {
            message.Content = TextFormat.Fill(StringTables.Get(table, $"{key}_text"), values?.Invoke() ?? []);
            emblem.Picture = picture?.Invoke() ?? emblem.Picture;
        });
        return question;
    }

    static void Close() => Send(new TriggerClosePopup());
}
