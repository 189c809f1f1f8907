namespace Vantor.RuntimeData;

/// <summary>The client's operations on the repair shop's record. They send requests, apply the answers and send events.</summary>
public static class RepairShopExtensions
{
    const string KEY_START_TIME = "repairStartKey_{0}";

    static DatabaseItemsScriptable Items => DataContainers.Get<DatabaseItemsScriptable>();

    extension(PlayerRepairShopData shop)
    {
        public async Task<WebResult<ResponseGetRepairShop>> LoadRepairShop(string playerBuildingId) =>
            shop.TakeOver(await RepairShopRequests.GetRepairShopInfo(playerBuildingId));

        public async Task<WebResult<ReponsePostItemToRepairShop>> AddItem(int slotNumber, string playerItemId, SuccessRate successRate)
        {
            var result = await RepairShopRequests.PostItemToRepairShop(shop.playerBuildingId, slotNumber, playerItemId, successRate.id);
            if (result is { isSuccess: true, Result: { } answer })
            {
                var slot = shop.UpdateSlot(answer.repairSlot, Items);
                slot.droppedItem = null;
                slot.SaveStartTime(GameTimeController.GetServerCurrentTime());
                Send(new OnRepairItemAdded(slot, shop.GetAmountAvailableSlots(), successRate));
            }
            return result;
        }

        /// <summary>Returns a dropped item to the storage, because the player has chosen no chance. The server doesn't know about it yet.</summary>
        public void CancelAddItem(int slotNumber)
        {
            if (shop.GetSlotData(slotNumber) is not { } slot)
                return;
            slot.droppedItem = null;
            Send(new OnRepairItemCancel(slot));
        }

        public async Task<WebResult<ResponseRepairResult>> RepairResult(int slotNumber)
        {
            var result = await RepairShopRequests.PostRepairResult(shop.playerBuildingId, slotNumber);
            if (result is { isSuccess: true, Result: { } answer })
                shop.UpdateSlot(answer.repairshopSlot, Items);
            return result;
        }

        public async Task<WebResult<ResponseHurryUpItem>> HurryUpItem(int slotNumber, bool boughtHC, bool boughtAD)
        {
            var result = await RepairShopRequests.PostRepairHurryUpItem(shop.playerBuildingId, slotNumber, boughtHC, boughtAD);
            if (result is { isSuccess: true, Result: { } answer })
                shop.UpdateSlot(answer.repairshopSlot, Items);
            return result;
        }

        /// <param name="payToCollect">True pays to keep an item whose repair has failed.</param>
        public async Task<WebResult<ResponseCollectItem>> CollectItem(int slotNumber, bool payToCollect)
        {
            var slot = shop.GetSlotData(slotNumber)!;
            var result = shop.TakeOver(await RepairShopRequests.PostRepairCollectItem(shop.playerBuildingId, slotNumber, payToCollect));
            if (result is { isSuccess: true, Result: { } answer })
            {
                Items.AdjustItemReference(answer.collectedItem);
                Send(new OnRepairItemCollect(shop.GetSlotData(slotNumber) ?? slot, answer.collectedItem, shop.GetAmountAvailableSlots()));
            }
            return result;
        }

        public async Task<WebResult<ResponseGetRepairShop>> BuySlot() => shop.TakeOver(await RepairShopRequests.PostBuySlotRepairShop(shop.playerBuildingId));

        public async Task<WebResult<ResponseGetRepairShop>> RentSlot(string playerBuildingId, string adControlId) =>
            shop.TakeOver(await RepairShopRequests.PostRentSlotRepairShop(playerBuildingId, adControlId));

        WebResult<T> TakeOver<T>(WebResult<T> result) where T : ResponseGetRepairShop
        {
            if (result is { isSuccess: true, Result: { } answer })
                shop.UpdateValues(answer.playerRepairShop, Items);
            return result;
        }
    }

    extension(RepairShopSlotData slot)
    {
        /// <summary>Remembers when the repair began. Only the progress bar needs it, so it is stored on this device.</summary>
        public void SaveStartTime(DateTime time) => PlayerPrefs.SetObject(KeyOf(slot), time);

        /// <summary>Returns the remembered start time, or the current time if there is none.</summary>
        public DateTime GetStartTime()
        {
            var now = GameTimeController.GetServerCurrentTime();
            return PlayerPrefs.GetString(KeyOf(slot)).Length == 0 ? now : PlayerPrefs.GetObject(KeyOf(slot), now);
        }

        public void ClearStartTime()
        {
            if (PlayerPrefs.GetString(KeyOf(slot)).Length > 0)
                PlayerPrefs.SetString(KeyOf(slot), "");
        }
    }

    static string KeyOf(RepairShopSlotData slot) => string.Format(CultureInfo.InvariantCulture, KEY_START_TIME, slot.slotNumber);
}
