namespace Vantor.UI;

/// <summary>The popup that asks for a confirmation before a valuable item is dismantled. It shows the item's price and what the player gets.</summary>
public sealed class DismantleConfirmationPopup : Component
{
    /// <summary>The popup asks about items with at least this price, in coins, and about all finished vehicles.</summary>
    const int ConfirmationPrice = 2_000;

    const float PictureSize = 132, PopupWidth = 620;

    BaseTransition dialog = null!;
    Image picture = null!;
    Text itemName = null!, itemPriceText = null!, rewardText = null!;
    TaskCompletionSource<bool>? answerSource;

    public bool IsOpen => dialog.hasEntered;

    public static DismantleConfirmationPopup Build(SceneObject parent) =>
        parent.AddChild("scrap question").FillParent().Add<DismantleConfirmationPopup>(question =>
            question.dialog = question.Object.AddDialog(new(TextTables.Dismantling, "scrap_title"), panel =>
            {
                panel.AddRow(row =>
                {
                    question.picture = row.AddEmptyPicture(PictureSize);
                    row.AddColumn(column =>
                    {
                        question.itemName = column.AddEmptyText(Theme.Heading);
                        question.itemPriceText = AddValueRow(column, "scrap_whole");
                        question.rewardText = AddValueRow(column, "scrap_pieces");
                    }).SetSize(grow: 1);
                }, Theme.SpacingL).CentreChildrenVertically();
                panel.AddRow(row =>
                {
                    row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Dismantling, "scrap_yes"), () => question.CompleteQuestion(true));
                    row.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Dismantling, "scrap_no"),
                        () => question.CompleteQuestion(false)).PressOnEnterKey();
                });
            }, PopupWidth, close: () => question.CompleteQuestion(false)));

    static Text AddValueRow(SceneObject column, string textKey)
    {
        Text value = null!;
        column.AddRow(row =>
        {
            row.AddText(new LocalizedText(TextTables.Dismantling, textKey), Theme.Label with { FontSize = 17 }).Object.SetSize(grow: 1);
            value = row.AddEmptyText(Theme.Number with { FontSize = 20 });
        }, Theme.SpacingXS).CentreChildrenVertically();
        return value;
    }

    /// <summary>Returns true if the item may be dismantled. Asks the player first if the item is valuable or a finished vehicle.</summary>
    /// <param name="rewardText">A text that says what the player gets from the item.</param>
    public Task<bool> ConfirmDismantling(RuntimeItemData item, string rewardText)
    {
        if (item.price < ConfirmationPrice && item.Definition.itemType != ItemType.ASSEMBLED_ITEM)
            return Task.FromResult(true);

        CompleteQuestion(false);
        picture.Picture = Icons.GetPortrait(item.itemConfigId);
        itemName.Content = item.GetItemName();
        itemPriceText.Content = FormatCoins(item.price);
        this.rewardText.Content = rewardText;
        answerSource = new(TaskCreationOptions.RunContinuationsAsynchronously);
        dialog.DoTween(true);
        return answerSource.Task;
    }

    public static string FormatCoins(int coinAmount) =>
        $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(coinAmount)}";

    void CompleteQuestion(bool isConfirmed)
    {
        if (this.answerSource is not { } answerSource)
            return;

        this.answerSource = null;
        dialog.DoTween(false);
        answerSource.SetResult(isConfirmed);
    }
}
