namespace Vantor.RuntimeData;

/// <summary>Operations on the repair shop's data. Most of them send a request to the server and apply the response.</summary>
public static class RepairShopDataExtensions
{
    const string KEY_START_TIME = "repairStartKey_{0}";

    extension(PlayerRepairShopData shop)
    {
        public async Task<WebResult<ResponseGetRepairShop>> LoadRepairShop(string playerBuildingId) =>
            shop.ApplyResponse(await RepairShopRequests.GetRepairShopInfo(playerBuildingId));

        public async Task<WebResult<ReponsePostItemToRepairShop>> AddItem(int slotNumber, string playerItemId, SuccessRate successRate)
        {
            var result = await RepairShopRequests.PostItemToRepairShop(shop.playerBuildingId, slotNumber, playerItemId, successRate.id);
            if (result.TryGetResponse(out var response))
            {
                var slot = shop.UpdateSlot(response.repairSlot, GameData.Items);
                slot.droppedItem = null;
                slot.SaveStartTime(GameTimeController.GetServerCurrentTime());
                Send(new OnRepairItemAdded(slot, shop.GetAmountAvailableSlots(), successRate));
            }

            return result;
        }

        /// <summary>Returns the item in a repair machine to the storage. Is called if the player cancels the repair before it starts.</summary>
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
            if (result.TryGetResponse(out var response))
                shop.UpdateSlot(response.repairshopSlot, GameData.Items);
            return result;
        }

        public async Task<WebResult<ResponseHurryUpItem>> HurryUpItem(int slotNumber, bool paysWithGems, bool paysWithAd)
        {
            var result = await RepairShopRequests.PostRepairHurryUpItem(shop.playerBuildingId, slotNumber, paysWithGems, paysWithAd);
            if (result.TryGetResponse(out var response))
                shop.UpdateSlot(response.repairshopSlot, GameData.Items);
            return result;
        }

        /// <param name="payToCollect">True to pay for an item whose repair has failed, so that the player can keep it.</param>
        public async Task<WebResult<ResponseCollectItem>> CollectItem(int slotNumber, bool payToCollect)
        {
            var slot = shop.GetSlotData(slotNumber)!;
            var result = shop.ApplyResponse(await RepairShopRequests.PostRepairCollectItem(shop.playerBuildingId, slotNumber, payToCollect));
            if (result.TryGetResponse(out var response))
            {
                GameData.Items.AdjustItemReference(response.collectedItem);
                Send(new OnRepairItemCollect(shop.GetSlotData(slotNumber) ?? slot, response.collectedItem, shop.GetAmountAvailableSlots()));
            }

            return result;
        }

        public async Task<WebResult<ResponseGetRepairShop>> BuySlot() =>
            shop.ApplyResponse(await RepairShopRequests.PostBuySlotRepairShop(shop.playerBuildingId));

        public async Task<WebResult<ResponseGetRepairShop>> RentSlot(string playerBuildingId, string adControlId) =>
            shop.ApplyResponse(await RepairShopRequests.PostRentSlotRepairShop(playerBuildingId, adControlId));

        WebResult<T> ApplyResponse<T>(WebResult<T> result) where T : ResponseGetRepairShop
        {
            if (result.TryGetResponse(out var response))
                shop.UpdateValues(response.playerRepairShop, GameData.Items);
            return result;
        }
    }

    extension(RepairShopSlotData slot)
    {
        /// <summary>Stores on this device when the repair began, for the progress bar.</summary>
        public void SaveStartTime(DateTime time) => PlayerPrefs.SetObject(GetStartTimeKey(slot), time);

        /// <summary>Returns when the repair began, or the current time if no start time is stored.</summary>
        public DateTime GetStartTime()
        {
            var now = GameTimeController.GetServerCurrentTime();
            return PlayerPrefs.GetString(GetStartTimeKey(slot)).Length == 0 ? now : PlayerPrefs.GetObject(GetStartTimeKey(slot), now);
        }

        public void ClearStartTime()
        {
            if (PlayerPrefs.GetString(GetStartTimeKey(slot)).Length > 0)
                PlayerPrefs.SetString(GetStartTimeKey(slot), "");
        }
    }

    static string GetStartTimeKey(RepairShopSlotData slot) => string.Format(CultureInfo.InvariantCulture, KEY_START_TIME, slot.slotNumber);
}
