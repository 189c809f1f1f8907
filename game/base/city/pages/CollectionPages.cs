namespace Vantor;

/// <summary>The names of the scene and the pages in which the player sees collections and the catalog.</summary>
public static class CollectionPages
{
    public const string
        Scene = "CollectionsScene",
        Building = "IN_COLLECTIONS",
        Select = "IN_COLLECTIONS_SELECT",
        Selected = "IN_COLLECTIONS_SELECTED",
        ItemSelected = "IN_COLLECTIONS_ITEM_SELECTED",
        Catalog = "IN_CATALOG";
}
