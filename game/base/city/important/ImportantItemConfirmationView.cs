namespace Vantor.UI;

/// <summary>Asks whether the player really wants to give away an item that a collection needs. Sends an answer even if the popup is just closed.</summary>
public partial class ImportantItemConfirmationView : Component
{
    public const string PageName = "IN_IMPORTANT_ITEM_CONFIRMATION";

    /// <summary>Holds the item that the popup asks about.</summary>
    public sealed class PendingItem
    {
        public RuntimeItemData? Item { get; set; }
    }

    Text question = null!;
    bool hasDecision;

    public void OnEnterPage()
    {
        hasDecision = false;
        // if the collection already has this item, only the next statue needs another one
        var isMissing = World.GetSingleton<PendingItem>().Item is not { } item
            || DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);
        question.Localized(new(Texts.Gains, isMissing ? "important_text" : "important_later"));
    }

    public void OnExitPage()
    {
        if (!hasDecision)
            Cancel();
    }

    public void Confirm() => Decide(true);

    public void Cancel() => Decide(false);

    void Answer(bool accepted)
    {
        Decide(accepted);
        ClosePopup();
    }

    void Decide(bool accepted)
    {
        hasDecision = true;
        Send(new OnImportantItemConfirmation(accepted));
    }

    public void ClosePopup() => Send(new TriggerClosePopup());
}
