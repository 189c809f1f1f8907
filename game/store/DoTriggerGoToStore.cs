namespace Vantor.UI;

/// <summary>Opens the store. The request also names the page from which the player comes.</summary>
public class DoTriggerGoToStore : Component
{
    public bool goDirectlyToStore;

    /// <summary>Decides which page the request names: true for the page that is open now, false for <see cref="sourcePage"/>.</summary>
    public bool goToPreviousPage;
    public string sourcePage = "";
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableRefrence = new();
    public string sourcePopupPage = "";
    public string storeSession = "";

    public void DipatchEvent()
    {
        var previousPage = goToPreviousPage ? runtimePagesScriptableRefrence.Value.Data.currentPage : sourcePage;
        Send(new TriggerBuyMoreStore(previousPage, sourcePopupPage, storeSession, goDirectlyToStore));
    }
}
