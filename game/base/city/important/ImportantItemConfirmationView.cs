namespace Vantor.UI;

/// <summary>A popup that asks whether the player really wants to give away an item that a collection needs. Closing the popup counts as a no.</summary>
public partial class ImportantItemConfirmationView : Component
{
    public const string PageName = "IN_IMPORTANT_ITEM_CONFIRMATION";

    Text question = null!;
    bool hasDecision;

    public void OnEnterPage()
    {
        hasDecision = false;

        // if no collection has an empty slot for the item, the player only needs it for the next statue
        var item = World.GetSingleton<ItemToGiveAway>().Item;
        var isNeededNow = item is null || GameData.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);
        var questionKey = isNeededNow ? "important_text" : "important_later";
        question.Localize(new(TextTables.Rewards, questionKey));
    }

    public void OnExitPage()
    {
        if (!hasDecision)
            Cancel();
    }

    public void Confirm() => SendAnswer(accepted: true);

    public void Cancel() => SendAnswer(accepted: false);

    void AnswerAndClose(bool accepted)
    {
        SendAnswer(accepted);
        ClosePopup();
    }

    void SendAnswer(bool accepted)
    {
        hasDecision = true;
        Send(new OnImportantItemConfirmation(accepted));
    }

    public void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Holds the item that the player is about to give away, for the popup that asks for confirmation.</summary>
    public sealed class ItemToGiveAway
    {
        public RuntimeItemData? Item { get; set; }
    }
}
