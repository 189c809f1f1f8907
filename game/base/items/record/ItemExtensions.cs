namespace Vantor.RuntimeData;

/// <summary>Properties of an item that depend on settings or on other features.</summary>
public static class ItemExtensions
{
    static readonly ItemData unknownKind = new();

    static EconomyConfigData EconomySettings => DataContainers.Get<SettingsEconomyConfigScriptable>().Data;

    extension(RuntimeItemData item)
    {
        /// <summary>The settings of the item's kind. If the kind is unknown, these are default settings, so that a list with this item still works.</summary>
        public ItemData Kind => item.itemConfig?.Data ?? unknownKind;

        /// <summary>The appraisal status. Until the server has sent one, it is derived from the item's kind and price.</summary>
        public AppraisalStatus AppraisalStatus
        {
            get => item.GetAppraisalStatus(EconomySettings);
            set => item.appraisalStatus = value;
        }

        /// <summary>The amount that the item adds to its owner's net worth.</summary>
        public int Networth => item.GetNetworth(EconomySettings);

        public string GetItemName() => item.Kind.GetItemName();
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
