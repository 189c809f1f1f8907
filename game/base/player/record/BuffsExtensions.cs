namespace Vantor.RuntimeData;

public static class BuffsExtensions
{
    extension(BaseManagerSaveData manager)
    {
        public bool IsActive => manager.IsActiveAt(GameTimeController.GetServerCurrentTime());

        /// <summary>Returns how much the manager currently reduces prices and waiting times.</summary>
        public ManagerDiscount GetDiscount(BaseManagerConfig offer) =>
            ManagerDiscount.Calculate(manager, offer,
                DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData, GameTimeController.GetServerCurrentTime());

        /// <summary>Applies the changes from an answer of the server, and sends an event if there are any.</summary>
        public void CheckChanges(BaseManagerSaveData newer)
        {
            if ((manager.id, manager.expirationDate, manager.hasBoughtCounter, manager.costType) == (newer.id,
                newer.expirationDate, newer.hasBoughtCounter, newer.costType))
                return;
            (manager.id, manager.expirationDate, manager.hiredOn, manager.hasBoughtCounter, manager.costType) =
                (newer.id, newer.expirationDate, newer.hiredOn, newer.hasBoughtCounter, newer.costType);
            Send(new OnManagerBuffUpdated(newer));
        }
    }

    extension(PlayerBuffs buffs)
    {
        /// <summary>
        /// Applies the changes to all managers. Skips those of the assembly halls if the number of halls has changed, because a new hall's manager can't have
        /// changed.
        /// </summary>
        public void CheckChanges(PlayerBuffs newer)
        {
            buffs.pawnshopManager.CheckChanges(newer.pawnshopManager);
            if (buffs.assembleManager.Length == newer.assembleManager.Length)
                for (var index = 0; index < buffs.assembleManager.Length; index++)
                    buffs.assembleManager[index].CheckChanges(newer.assembleManager[index]);
        }
    }
}
