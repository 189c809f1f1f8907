namespace Vantor;

/// <summary>The names of the scenes and pages of collections, catalog and gallery.</summary>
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
