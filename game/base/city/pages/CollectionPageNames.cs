namespace Vantor;

/// <summary>The names of the scene and the pages in which the player sees collections and the catalog.</summary>
public static class CollectionPageNames
{
    public const string
        SceneName = "CollectionsScene",
        MainPage = "IN_COLLECTIONS",
        CollectionListPage = "IN_COLLECTIONS_SELECT",
        SelectedCollectionPage = "IN_COLLECTIONS_SELECTED",
        SelectedItemPage = "IN_COLLECTIONS_ITEM_SELECTED",
        CatalogPage = "IN_CATALOG";
}
