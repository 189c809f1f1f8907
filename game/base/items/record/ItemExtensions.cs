namespace Vantor.RuntimeData;

/// <summary>What the client asks an item beyond its own fields: what the settings and other features make of it.</summary>
public static class ItemExtensions
{
    static readonly ItemData unknownKind = new();

    static EconomyConfigData Economy => Containers.Get<SettingsEconomyConfigScriptable>().Data;

    extension(RuntimeItemData item)
    {
        /// <summary>Its kind's settings; a kind that nobody knows has plain ones, so that one broken record empties no list.</summary>
        public ItemData Kind => item.itemConfig?.Data ?? unknownKind;

        /// <summary>What is known of its worth. While the server has not said, the kind decides, and with it the price.</summary>
        public AppraisalStatus AppraisalStatus
        {
            get => item.GetAppraisalStatus(Economy);
            set => item.appraisalStatus = value;
        }

        /// <summary>What it adds to its owner's net worth; computed once.</summary>
        public int Networth => item.GetNetworth(Economy);

        public string GetItemName() => item.Kind.GetItemName();
    }

    extension(ItemData kind)
    {
        public string GetItemName() => StringTables.Get(Texts.Items, kind.id);

        /// <summary>One of its stories; the first has number 1.</summary>
        public string GetLore(int number) => HelperCore.GetLocalizedLore(kind.id, number).Get();
    }

    extension(DatabaseItemsScriptable items)
    {
        /// <summary>A new, undamaged item of a kind, made on this device.</summary>
        public RuntimeItemData CreateRuntimeItemById(string id) => items.CreateRuntimeItem(Guid.NewGuid().ToString(), id, GameTimeController.GetServerCurrentTime());
    }
}
