namespace Vantor.RuntimeData;

public static class BuffsExtensions
{
    extension(BaseManagerSaveData manager)
    {
        public bool IsActive => manager.IsActiveAt(GameTimeController.GetServerCurrentTime());

        /// <summary>What he takes off prices and waits now.</summary>
        public ManagerDiscount GetDiscount(BaseManagerConfig offer) =>
            ManagerDiscount.Of(manager, offer, Containers.Get<SettingsIAPStoreScriptable>().Data.storeData, GameTimeController.GetServerCurrentTime());

        /// <summary>Takes over what an answer changes, and tells of it.</summary>
        public void CheckChanges(BaseManagerSaveData newer)
        {
            if ((manager.id, manager.expirationDate, manager.hasBoughtCounter, manager.costType) == (newer.id, newer.expirationDate, newer.hasBoughtCounter, newer.costType))
                return;
            (manager.id, manager.expirationDate, manager.hiredOn, manager.hasBoughtCounter, manager.costType) =
                (newer.id, newer.expirationDate, newer.hiredOn, newer.hasBoughtCounter, newer.costType);
            Send(new OnManagerBuffUpdated(newer));
        }
    }

    extension(PlayerBuffs buffs)
    {
        /// <summary>While a hall is new, its manager can't have changed.</summary>
        public void CheckChanges(PlayerBuffs newer)
        {
            buffs.pawnshopManager.CheckChanges(newer.pawnshopManager);
            if (buffs.assembleManager.Length == newer.assembleManager.Length)
                for (var index = 0; index < buffs.assembleManager.Length; index++)
                    buffs.assembleManager[index].CheckChanges(newer.assembleManager[index]);
        }
    }
}
