namespace Vantor.RuntimeData;

public static class PlayerBuffsExtensions
{
    extension(BaseManagerSaveData manager)
    {
        public bool IsActive => manager.IsActiveAt(GameTimeController.GetServerCurrentTime());

        /// <summary>Returns how much the manager currently reduces prices and waiting times.</summary>
        public ManagerDiscount GetGrantedDiscount(BaseManagerConfig managerConfig) =>
            ManagerDiscount.Calculate(manager, managerConfig,
                GameData.StoreSettings.storeData, GameTimeController.GetServerCurrentTime());

        /// <summary>Applies a manager's new data from a server response, and sends an event if the data has changed.</summary>
        public void CheckChanges(BaseManagerSaveData newManagerData)
        {
            if ((manager.id, manager.expirationDate, manager.hasBoughtCounter, manager.costType) == (newManagerData.id,
                newManagerData.expirationDate, newManagerData.hasBoughtCounter, newManagerData.costType))
                return;

            manager.id = newManagerData.id;
            manager.expirationDate = newManagerData.expirationDate;
            manager.hiredOn = newManagerData.hiredOn;
            manager.hasBoughtCounter = newManagerData.hasBoughtCounter;
            manager.costType = newManagerData.costType;
            Send(new OnManagerBuffUpdated(newManagerData));
        }
    }

    extension(PlayerBuffs buffs)
    {
        /// <summary>Applies the new data of all managers. Skips the managers of the assembly halls if the number of these halls has changed.</summary>
        public void CheckChanges(PlayerBuffs newBuffs)
        {
            buffs.pawnshopManager.CheckChanges(newBuffs.pawnshopManager);
            if (buffs.assembleManager.Length == newBuffs.assembleManager.Length)
                for (var index = 0; index < buffs.assembleManager.Length; index++)
                    buffs.assembleManager[index].CheckChanges(newBuffs.assembleManager[index]);
        }
    }
}
