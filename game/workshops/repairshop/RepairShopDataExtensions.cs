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
            if (!result.TryGetResponse(out var response))
                return result;

            var slot = shop.UpdateSlot(response.repairSlot, GameData.Items);

            // the slot contains the item itself now, and no longer one that the player has only dropped there
            slot.droppedItem = null;
            slot.SaveStartTime(GameTimeController.GetServerCurrentTime());
            Send(new OnRepairItemAdded(slot, shop.GetAmountAvailableSlots(), successRate));
            return result;
        }

        /// <summary>Returns the item in a repair machine to the storage. Called if the player cancels the repair before it starts.</summary>
        public void CancelAddItem(int slotNumber)
        {
            if (shop.GetSlotData(slotNumber) is not { } slot)
                return;

            slot.droppedItem = null;
            Send(new OnRepairItemCancel(slot));
        }

        /// <summary>Asks the server whether a finished repair has succeeded.</summary>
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
            var slotBeforeRequest = shop.GetSlotData(slotNumber)!;
            var result = await RepairShopRequests.PostRepairCollectItem(shop.playerBuildingId, slotNumber, payToCollect);
            shop.ApplyResponse(result);
            if (!result.TryGetResponse(out var response))
                return result;

            // the slot no longer exists if it was rented and the rent has expired
            var slot = shop.GetSlotData(slotNumber) ?? slotBeforeRequest;

            // the item in the response isn't linked to the settings of its kind yet
            GameData.Items.AdjustItemReference(response.collectedItem);
            Send(new OnRepairItemCollect(slot, response.collectedItem, shop.GetAmountAvailableSlots()));
            return result;
        }

        public async Task<WebResult<ResponseGetRepairShop>> BuySlot() =>
            shop.ApplyResponse(await RepairShopRequests.PostBuySlotRepairShop(shop.playerBuildingId));

        public async Task<WebResult<ResponseGetRepairShop>> RentSlot(string playerBuildingId, string adControlId) =>
            shop.ApplyResponse(await RepairShopRequests.PostRentSlotRepairShop(playerBuildingId, adControlId));

        /// <summary>Stores the repair shop's data from a response, if the request has succeeded. Returns the same result.</summary>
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
            var key = GetStartTimeKey(slot);
            var hasStartTime = PlayerPrefs.GetString(key).Length > 0;
            return hasStartTime ? PlayerPrefs.GetObject(key, now) : now;
        }

        public void ClearStartTime()
        {
            // stores no empty text for a machine that was never used
            var key = GetStartTimeKey(slot);
            if (PlayerPrefs.GetString(key).Length > 0)
                PlayerPrefs.SetString(key, "");
        }
    }

    static string GetStartTimeKey(RepairShopSlotData slot) => string.Format(CultureInfo.InvariantCulture, KEY_START_TIME, slot.slotNumber);
}
