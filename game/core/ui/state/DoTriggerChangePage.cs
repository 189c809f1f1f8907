namespace Vantor.UI;

/// <summary>Provides a method that opens a given page, the previous one, or the current one again. Used as the click action of a button.</summary>
public class DoTriggerChangePage : Component
{
    public ChangePageType changePageType;
    public string page = "";
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableRefrence = new();

    public void DipatchEvent() => Send(new TriggerChangePage(GetPage()));

    string GetPage() => changePageType switch
    {
        ChangePageType.OTHER => page,
        ChangePageType.PREVIOUS => runtimePagesScriptableRefrence.Value.Data.previousPage,
        ChangePageType.CURRENT => runtimePagesScriptableRefrence.Value.Data.currentPage,
        _ => "",
    };

    public enum ChangePageType
    {
        OTHER = 0,
        PREVIOUS = 1,
        CURRENT = 2,
    }
}
