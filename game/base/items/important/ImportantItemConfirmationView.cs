namespace Vantor.UI;

/// <summary>Asks whether an item that a collection needs is to be given away. Whoever asked gets an answer, however the question is closed.</summary>
public partial class ImportantItemConfirmationView : Component
{
    public const string PageName = "IN_IMPORTANT_ITEM_CONFIRMATION";

    bool hasDecision;

    public void OnEnterPage() => hasDecision = false;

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
