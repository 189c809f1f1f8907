namespace Vantor.UI;

/// <summary>Shows the items of the album page by page.</summary>
public class CatalogGrid : Component, IWheelReceiver
{
    public Text pageNumber = null!;
    public Button leftButton = null!, rightButton = null!;
    public List<CatalogCellView> contentItems = [];

    List<CatalogItemData> listCatalogItemData = [];

    /// <summary>The index after the last item of the current page. It may exceed the number of items.</summary>
    int lastIndex;

    public int pageIndex { get; private set; }
    public int pageCount { get; private set; }

    int CellsPerPage => contentItems.Count;

    public void Initialize(List<CatalogItemData> items)
    {
        listCatalogItemData = items;
        pageCount = (items.Count + CellsPerPage - 1) / CellsPerPage;
        GoTo(1);
    }

    public void GoTo(int page)
    {
        lastIndex = CellsPerPage * page;
        pageIndex = page;
        ShowCells();
    }

    public void ChangePage(bool foward)
    {
        if (foward ? pageIndex + 1 > pageCount : lastIndex - 2 * CellsPerPage < 0)
            return;

        lastIndex += foward ? CellsPerPage : -CellsPerPage;
        pageIndex += foward ? 1 : -1;
        HelperCore.TriggerAudio(AudioList.CATALOG_CHANGE_CATEGORY);
        ShowCells();
    }

    bool IWheelReceiver.OnWheel(float notches)
    {
        ChangePage(foward: notches < 0);
        return true;
    }

    void ShowCells()
    {
        for (var cell = 0; cell < CellsPerPage; cell++)
            if (lastIndex - CellsPerPage + cell is var index && index < listCatalogItemData.Count)
                contentItems[cell].UpdateContent(listCatalogItemData[index]);
            else
                contentItems[cell].DisableItem();
        leftButton.IsInteractable = lastIndex > CellsPerPage;
        rightButton.IsInteractable = lastIndex < listCatalogItemData.Count;
        pageNumber.Content = $"{pageIndex}/{pageCount}";
        pageNumber.Object.Parent!.SetActive(pageCount > 1);
    }
}
