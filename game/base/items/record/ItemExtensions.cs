namespace Vantor.RuntimeData;

/// <summary>Adds members to items and to the settings of items. These members use settings and texts that only the client has.</summary>
public static class ItemExtensions
{
    static readonly ItemData unknownKind = new();

    extension(RuntimeItemData item)
    {
        /// <summary>The settings for this kind of item. If there are none, returns default settings, so that pages with this item still work.</summary>
        public ItemData Definition => item.itemConfig?.Data ?? unknownKind;

        /// <summary>
        /// Whether the item has been appraised, and with which result. Depends only on the kind of item as long as the server hasn't sent a status.
        /// </summary>
        public AppraisalStatus AppraisalStatus
        {
            get => item.GetAppraisalStatus(GameData.EconomySettings);
            set => item.appraisalStatus = value;
        }

        /// <summary>The amount that the item adds to its owner's net worth.</summary>
        public int Networth => item.GetNetworth(GameData.EconomySettings);

        public string GetItemName() => item.Definition.GetItemName();
    }

    extension(ItemData kind)
    {
        public string GetItemName() => StringTables.Get(TextTables.Items, kind.id);

        /// <summary>Returns one of the stories about this kind of item. The first story has the number 1.</summary>
        public string GetLore(int storyNumber) => HelperCore.GetLocalizedLore(kind.id, storyNumber).GetText();
    }

    extension(DatabaseItemsScriptable items)
    {
        /// <summary>Creates a new, undamaged item of a kind. It exists only on this device.</summary>
        public RuntimeItemData CreateRuntimeItemById(string id) =>
            items.CreateRuntimeItem(Guid.NewGuid().ToString(), id, GameTimeController.GetServerCurrentTime());
    }
}
