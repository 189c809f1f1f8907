namespace Vantor.UI;

/// <summary>The popup that asks for a confirmation before a valuable item is dismantled. It shows the item's price and what the player gets.</summary>
public sealed class DismantleConfirmationPopup : Component
{
    /// <summary>The popup asks about items with at least this price, in coins, and about all finished vehicles.</summary>
    const int ConfirmationPrice = 2_000;

    const float PictureSize = 132, PopupWidth = 620;

    /// <summary>The time in which a question closes.</summary>
    const float CloseSeconds = 0.3f;

    BaseTransition dialog = null!;
    Image picture = null!;
    Text itemName = null!, itemPriceText = null!, rewardText = null!;
    TaskCompletionSource<bool>? answerSource;

    public bool IsOpen => dialog.hasEntered;

    public static DismantleConfirmationPopup Build(SceneObject parent) =>
        parent.AddChild("scrap question").FillParent().Add<DismantleConfirmationPopup>(popup =>
        {
            var title = new LocalizedText(TextTables.Dismantling, "scrap_title");
            popup.dialog = popup.Object.AddDialog(title, popup.BuildContent, PopupWidth, close: () => popup.CompleteQuestion(isConfirmed: false));
        });

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            picture = row.AddEmptyPicture(PictureSize);
            row.AddColumn(BuildItemTexts).SetSize(grow: 1);
        }, Theme.SpacingL).CentreChildrenVertically();
        panel.AddRow(BuildAnswerButtons);
    }

    void BuildItemTexts(SceneObject column)
    {
        itemName = column.AddEmptyText(Theme.Heading);
        itemPriceText = AddValueRow(column, "scrap_whole");
        rewardText = AddValueRow(column, "scrap_pieces");
    }

    /// <summary>Builds the buttons that confirm or cancel the dismantling. The enter key cancels it.</summary>
    void BuildAnswerButtons(SceneObject row)
    {
        row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Dismantling, "scrap_yes"), () => CompleteQuestion(isConfirmed: true));
        var cancelButton = row.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Dismantling, "scrap_no"), () => CompleteQuestion(isConfirmed: false));
        cancelButton.PressOnEnterKey();
    }

    /// <summary>Adds a row with a label and a value. Returns the text for the value, which is empty at first.</summary>
    static Text AddValueRow(SceneObject column, string textKey)
    {
        var row = column.AddRow(spacing: Theme.SpacingXS).CentreChildrenVertically();
        var label = row.AddText(new LocalizedText(TextTables.Dismantling, textKey), Theme.Label with { FontSize = 17 });
        label.Object.SetSize(grow: 1);
        return row.AddEmptyText(Theme.Number with { FontSize = 20 });
    }

    /// <summary>Returns true if the item may be dismantled. Asks the player first if a collection needs the item, and if it is valuable.</summary>
    /// <param name="rewardText">A text that says what the player gets from the item.</param>
    public async Task<bool> ConfirmDismantling(RuntimeItemData item, string rewardText)
    {
        var startTime = World.Time.ScaledSeconds;
        var isFreeForDismantling = await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item);
        var isConfirmed = isFreeForDismantling && await AskIfNecessary(item, rewardText);

        // the player must see how the item leaves the storage list, which the last question still covers
        var wasPlayerAsked = World.Time.ScaledSeconds > startTime;
        if (isConfirmed && wasPlayerAsked)
            await Wait.Seconds(CloseSeconds);
        return isConfirmed && !IsDestroyed;
    }

    /// <summary>Returns whether the item may be dismantled. Asks the player only if the item is valuable or a finished vehicle.</summary>
    Task<bool> AskIfNecessary(RuntimeItemData item, string rewardText)
    {
        var isValuable = item.price >= ConfirmationPrice;
        var isFinishedVehicle = item.Definition.itemType == ItemType.ASSEMBLED_ITEM;
        var mustAsk = isValuable || isFinishedVehicle;
        if (!mustAsk)
            return Task.FromResult(true);

        // if a question about another item is still open, that item stays in the storage
        CompleteQuestion(isConfirmed: false);

        picture.Picture = Icons.GetModelPicture(item.itemConfigId);
        itemName.Content = item.GetItemName();
        itemPriceText.Content = FormatCoins(item.price);
        this.rewardText.Content = rewardText;

        answerSource = new(TaskCreationOptions.RunContinuationsAsynchronously);
        dialog.Show();
        return answerSource.Task;
    }

    public static string FormatCoins(int coinAmount) =>
        $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(coinAmount)}";

    /// <summary>Closes the popup and reports the player's answer. Does nothing if no question is open.</summary>
    void CompleteQuestion(bool isConfirmed)
    {
        var openQuestion = answerSource;
        if (openQuestion is null)
            return;

        answerSource = null;
        dialog.Hide();
        openQuestion.SetResult(isConfirmed);
    }
}
