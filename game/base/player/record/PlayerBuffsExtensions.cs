namespace Vantor.RuntimeData;

public static class PlayerBuffsExtensions
{
    extension(BaseManagerSaveData manager)
    {
        /// <summary>True while the manager is hired.</summary>
        public bool IsActive => manager.IsActiveAt(GameTimeController.GetServerCurrentTime());

        /// <summary>Returns how much the manager currently reduces prices and waiting times.</summary>
        public ManagerDiscount GetGrantedDiscount(BaseManagerConfig managerConfig) =>
            ManagerDiscount.Calculate(manager, managerConfig,
                GameData.StoreSettings.storeData, GameTimeController.GetServerCurrentTime());

        /// <summary>Applies a manager's new data from a server response, and sends an event if the data has changed.</summary>
        public void CheckChanges(BaseManagerSaveData newManagerData)
        {
            var isUnchanged = manager.id == newManagerData.id
                && manager.expirationDate == newManagerData.expirationDate
                && manager.hasBoughtCounter == newManagerData.hasBoughtCounter
                && manager.costType == newManagerData.costType;
            if (isUnchanged)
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
        /// <summary>Applies the new data of all managers, and sends an event for each one that has changed.</summary>
        public void CheckChanges(PlayerBuffs newBuffs)
        {
            buffs.pawnshopManager.CheckChanges(newBuffs.pawnshopManager);

            var hallManagers = buffs.assembleManager;
            var newHallManagers = newBuffs.assembleManager;

            // managers can only be compared if both lists contain the same ones
            if (hallManagers.Length != newHallManagers.Length)
                return;

            for (var index = 0; index < hallManagers.Length; index++)
                hallManagers[index].CheckChanges(newHallManagers[index]);
        }
    }
}
