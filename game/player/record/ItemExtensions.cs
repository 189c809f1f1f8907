using Vantor.Databases;
using Vantor.SettingsData;

namespace Vantor.RuntimeData;

/// <summary>What the client lets an item do beyond its record: know its worth by the economy in use.</summary>
public static class ItemExtensions
{
    static EconomyConfigData Economy => Containers.Get<SettingsEconomyConfigScriptable>().Data;

    extension(RuntimeItemData item)
    {
        public AppraisalStatus AppraisalStatus
        {
            get => item.GetAppraisalStatus(Economy);
            set => item.appraisalStatus = value;
        }

        public int Networth
        {
            get => item.GetNetworth(Economy);
            set => item.networth = value;
        }
    }

    extension(DatabaseItemsScriptable items)
    {
        /// <summary>A new, undamaged item of a kind, made on this device.</summary>
        public RuntimeItemData CreateRuntimeItemById(string id) => items.CreateRuntimeItem(Guid.NewGuid().ToString(), id, DateTime.Now);
    }
}
