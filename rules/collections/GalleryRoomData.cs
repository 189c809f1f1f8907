namespace Vantor.RuntimeData;

/// <summary>One room of a gallery, with its items.</summary>
public class GalleryRoomData
{
    public int roomNumber;
    public bool bought;
    public List<GalleryItemData> itemsData = [];
    [JsonIgnore] public long lastCalculatedNetworth;

    /// <summary>The room's net worth, as the server calculates it.</summary>
    public long roomNetworth;

    [JsonIgnore] public SettingsGalleryRoomData? roomConfig;
    [JsonIgnore] public GalleryData? galleryData;

    SettingsGalleryData GallerySettings => galleryData?.settings ?? new();

    [JsonIgnore] public int SlotSize => roomConfig?.slotSize ?? 0;

    [JsonIgnore] public bool HasSpace => bought && itemsData.Count < SlotSize;

    [JsonIgnore] public bool IsEmpty => itemsData.Count == 0;

    public float CalculateMultiplier(RuntimeItemData item) => item.itemConfig is null ? 1 : GallerySettings.CalculateMultiplier(item.itemConfig.Data);

    public long CalculateItemNetworth(RuntimeItemData item, float nwBenefit) => GallerySettings.CalculateItemNetworth(item, nwBenefit);

    /// <summary>Calculates the net worth of all items in the room, and remembers it.</summary>
    public long CalculateNetworth()
    {
        var nwBenefit = galleryData?.nwBenefit ?? 1;
        lastCalculatedNetworth = itemsData.Sum(item => CalculateItemNetworth(item.itemData, nwBenefit));
        return lastCalculatedNetworth;
    }

    public long GetLastCalculatedNetworth() => lastCalculatedNetworth;

    /// <summary>Returns the net worth of the room's least valuable item, or long.MaxValue if the room is empty.</summary>
    public long GetSmallestAmountNWItem(float nwBenefit) =>
        itemsData.Select(item => CalculateItemNetworth(item.itemData, nwBenefit)).DefaultIfEmpty(long.MaxValue).Min();

    public void AddItem(RuntimeItemData item) => itemsData.Add(new() { itemData = item });

    public GalleryItemData? FindGalleryItem(RuntimeItemData item) => itemsData.Find(entry => entry.itemData.playerItemId == item.playerItemId);

    public void RemoveItem(RuntimeItemData item)
    {
        if (FindGalleryItem(item) is { } found)
            itemsData.Remove(found);
    }

    public void UpdateItem(RuntimeItemData item, Vector3 position, float rotation)
    {
        if (FindGalleryItem(item) is { } found)
        {
            found.itemPosition = position;
            found.itemRotation = rotation;
        }
    }

    public Vector3 GetItemPosition(RuntimeItemData item) => FindGalleryItem(item)?.itemPosition ?? default;

    public float GetItemRotation(RuntimeItemData item) => FindGalleryItem(item)?.itemRotation ?? 0;
}
