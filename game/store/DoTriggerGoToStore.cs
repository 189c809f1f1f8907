namespace Vantor.UI;

/// <summary>Opens the store, and sets the page to which the player returns.</summary>
public class DoTriggerGoToStore : Component
{
    public bool goDirectlyToStore;

    /// <summary>Decides to which page the player returns from the store: true for the page that is open now, false for <see cref="sourcePage"/>.</summary>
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
