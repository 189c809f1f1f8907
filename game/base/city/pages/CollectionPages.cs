namespace Vantor;

/// <summary>The names of the scene and the pages in which the player sees collections and the catalog.</summary>
public static class CollectionPages
{
    public const string
        SceneName = "CollectionsScene",
        MainPage = "IN_COLLECTIONS",
        CollectionList = "IN_COLLECTIONS_SELECT",
        SelectedCollection = "IN_COLLECTIONS_SELECTED",
        SelectedItem = "IN_COLLECTIONS_ITEM_SELECTED",
        Catalog = "IN_CATALOG";
}
