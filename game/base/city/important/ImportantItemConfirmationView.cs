namespace Vantor.UI;

/// <summary>Asks whether an item that a collection needs is to be given away. Whoever asked gets an answer, however the question is closed.</summary>
public partial class ImportantItemConfirmationView : Component
{
    public const string PageName = "IN_IMPORTANT_ITEM_CONFIRMATION";

    /// <summary>What the player is about to give away.</summary>
    public sealed class Asked
    {
        public RuntimeItemData? Item { get; set; }
    }

    Text question = null!;
    bool hasDecision;

    public void OnEnterPage()
    {
        hasDecision = false;
        // what stands in its place already is needed for the next statue only
        var isMissing = World.Slot<Asked>().Item is not { } item || Containers.Get<RuntimeCollectionsScriptable>().PlayerData.WaitsFor(item);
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
