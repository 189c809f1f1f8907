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

    /// <summary>How far the mouse wheel has turned in one direction since it last changed the page, in notches.</summary>
    float turnedNotches;

    /// <summary>The number of the open page, starting at 1.</summary>
    public int pageIndex { get; private set; }
    public int pageCount { get; private set; }

    int CellsPerPage => contentItems.Count;

    /// <summary>The index of the first item of the current page.</summary>
    int FirstIndex => lastIndex - CellsPerPage;

    /// <summary>Opens the first page of a new list of items.</summary>
    public void Initialize(List<CatalogItemData> items)
    {
        listCatalogItemData = items;
        pageCount = (int)Math.Ceiling((double)items.Count / CellsPerPage);
        GoTo(1);
    }

    /// <summary>Opens a page. The first one has the number 1.</summary>
    public void GoTo(int page)
    {
        lastIndex = CellsPerPage * page;
        pageIndex = page;
        ShowCells();
    }

    /// <summary>Opens the next or the previous page. Does nothing if there is none.</summary>
    public void ChangePage(bool foward)
    {
        var newPage = foward ? pageIndex + 1 : pageIndex - 1;
        if (newPage < 1 || newPage > pageCount)
            return;

        HelperCore.TriggerAudio(AudioList.CATALOG_CHANGE_CATEGORY);
        GoTo(newPage);
    }

    public void OpenPreviousPage() => ChangePage(foward: false);

    public void OpenNextPage() => ChangePage(foward: true);

    bool IWheelReceiver.OnWheel(float notches)
    {
        // a touchpad sends many small fractions of a notch
        var hasReversed = notches * turnedNotches < 0;
        turnedNotches = hasReversed ? notches : turnedNotches + notches;
        if (MathF.Abs(turnedNotches) < 1)
            return true;

        ChangePage(foward: turnedNotches < 0);
        turnedNotches = 0;
        return true;
    }

    /// <summary>Shows the items of the open page. On the last page, some cells can stay empty.</summary>
    void ShowCells()
    {
        for (var cell = 0; cell < CellsPerPage; cell++)
        {
            var itemIndex = FirstIndex + cell;
            if (itemIndex < listCatalogItemData.Count)
                contentItems[cell].UpdateContent(listCatalogItemData[itemIndex]);
            else
                contentItems[cell].DisableItem();
        }

        ShowPageButtons();
    }

    /// <summary>Updates the row with the page's number and the buttons for the previous and the next page.</summary>
    void ShowPageButtons()
    {
        var hasPreviousPage = pageIndex > 1;
        var hasNextPage = pageIndex < pageCount;
        leftButton.IsInteractable = hasPreviousPage;
        rightButton.IsInteractable = hasNextPage;
        pageNumber.Content = $"{pageIndex}/{pageCount}";

        var row = pageNumber.Object.Parent!;
        row.SetActive(pageCount > 1);
    }
}
