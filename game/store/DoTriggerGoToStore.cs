namespace Vantor.UI;

/// <summary>Goes to the store, with a way back.</summary>
public class DoTriggerGoToStore : Component
{
    public bool goDirectlyToStore;

    /// <summary>The way back leads to the page that is current now.</summary>
    public bool goToPreviousPage;
    public string sourcePage = "";
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableRefrence = new();
    public string sourcePopupPage = "";
    public string storeSession = "";

    public void DipatchEvent() => Send(new TriggerBuyMoreStore(
        goToPreviousPage ? runtimePagesScriptableRefrence.Value.Data.currentPage : sourcePage,
        sourcePopupPage,
        storeSession,
        goDirectlyToStore));
}
