namespace Vantor.UI;

/// <summary>Provides a method that opens a given page, the previous one, or the current one again. Used as the click action of a button.</summary>
public class DoTriggerChangePage : Component
{
    public ChangePageType changePageType;

    /// <summary>The page that is opened if the type is <see cref="ChangePageType.OTHER"/>.</summary>
    public string page = "";

    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableRefrence = new();

    public void DipatchEvent() => Send(new TriggerChangePage(GetPage()));

    PagesData Pages => runtimePagesScriptableRefrence.Value.Data;

    string GetPage() => changePageType switch
    {
        ChangePageType.OTHER => page,
        ChangePageType.PREVIOUS => Pages.previousPage,
        ChangePageType.CURRENT => Pages.currentPage,
        _ => "",
    };

    public enum ChangePageType
    {
        OTHER = 0,
        PREVIOUS = 1,
        CURRENT = 2,
    }
}
