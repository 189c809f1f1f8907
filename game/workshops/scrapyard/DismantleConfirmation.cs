namespace Vantor.UI;

/// <summary>The popup that asks for a confirmation before a valuable item is dismantled. It shows the item's price and what the player gets.</summary>
public sealed class DismantleConfirmation : Component
{
    /// <summary>Items with at least this price, in coins, need a confirmation.</summary>
    const int ConfirmationPrice = 2_000;

    const float PictureSize = 132, Width = 620;

    BaseTransition dialog = null!;
    Image picture = null!;
    Text itemName = null!, whole = null!, pieces = null!;
    TaskCompletionSource<bool>? answer;

    public bool IsOpen => dialog.hasEntered;

    public static DismantleConfirmation Build(SceneObject parent) => parent.Child("scrap question").FillParent().Add<DismantleConfirmation>(question =>
        question.dialog = question.Object.Dialog(new(Texts.Dismantle, "scrap_title"), panel =>
        {
            panel.Row(row =>
            {
                question.picture = row.Picture(null, PictureSize);
                row.Column(column =>
                {
                    question.itemName = column.Text("", Theme.Heading);
                    question.whole = Line(column, "scrap_whole");
                    question.pieces = Line(column, "scrap_pieces");
                }).SetSize(grow: 1);
            }, Theme.SpacingL).CentreChildren();
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Dismantle, "scrap_yes"), () => question.Answer(true));
                row.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Dismantle, "scrap_no"), () => question.Answer(false)).PressOnEnter();
            });
        }, Width, () => question.Answer(false)));

    static Text Line(SceneObject column, string textKey)
    {
        Text value = null!;
        column.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Dismantle, textKey), Theme.Label with { Size = 17 }).Object.SetSize(grow: 1);
            value = row.Text("", Theme.Number with { Size = 20 });
        }, Theme.SpacingXS).CentreChildren();
        return value;
    }

    /// <summary>Returns true if the item may be dismantled. Asks the player first if the item is valuable or a finished vehicle.</summary>
    /// <param name="rewardText">A text that says what the player gets from the item.</param>
    public Task<bool> Confirm(RuntimeItemData item, string rewardText)
    {
        if (item.price < ConfirmationPrice && item.Kind.itemType != ItemType.ASSEMBLED_ITEM)
            return Task.FromResult(true);
        Answer(false);
        picture.Picture = Icons.Portrait(item.itemConfigId);
        itemName.Content = item.GetItemName();
        whole.Content = FormatPrice(item.price);
        pieces.Content = rewardText;
        answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
        dialog.DoTween(true);
        return answer.Task;
    }

    public static string FormatPrice(int amount) => $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(amount)}";

    void Answer(bool isConfirmed)
    {
        if (answer is not { } answerSource)
            return;
        answer = null;
        dialog.DoTween(false);
        answerSource.SetResult(isConfirmed);
    }
}
