namespace Vantor.RuntimeData;

/// <summary>Operations on the laundry's data. Each sends a request to the server and applies the response. AddItem and CollectItem also send events.</summary>
public static class CleaningDataExtensions
{
    extension(PlayerCleaningData laundry)
    {
        public async Task<bool> GetCleaning(string playerBuildingId) => laundry.ApplyResponse(await CleaningRequests.GetCleaning(playerBuildingId));

        /// <summary>Puts an item into a machine, which starts to clean it.</summary>
        public async Task<WebResult<CleaningSlotResponse>> AddItem(int slotNumber, string playerItemId)
        {
            var result = await CleaningRequests.AddItemCleaning(laundry.playerBuildingId, slotNumber, playerItemId);
            if (result.TryGetResponse(out var response))
            {
                var updatedSlot = laundry.UpdateSlot(response.cleaningSlot, GameData.Items);
                laundry.AnnounceAddedItem(updatedSlot.item!);
            }

            return result;
        }

        void AnnounceAddedItem(RuntimeItemData item)
        {
            // analytics need the price and the duration of the cleaning
            var price = GameData.LaundrySettings.GetPriceToCleaningItem(item);
            var seconds = (int)GameData.LaundrySettings.GetCleaningTimeByRarity(item.Definition.rarity);
            Send(new OnCleaningItemAdded(item, laundry.GetAmountAvailableSlots(), price, seconds));
        }

        public async Task<bool> HurryUp(int slotNumber, bool paysWithGems, bool paysWithAd)
        {
            var result = await CleaningRequests.HurryUpCleaning(laundry.playerBuildingId, slotNumber, paysWithGems, paysWithAd);
            if (!result.TryGetResponse(out var response))
                return false;

            laundry.UpdateSlot(response.cleaningSlot, GameData.Items);
            return true;
        }

        public async Task<bool> CollectItem(int slotNumber)
        {
            var result = await CleaningRequests.CollectItemResponse(laundry.playerBuildingId, slotNumber);
            if (!result.TryGetResponse(out var response))
                return false;

            laundry.UpdateValues(response.playerCleaning, GameData.Items);

            // the item in the response isn't linked to the settings of its kind yet
            GameData.Items.AdjustItemReference(response.collectedItem);
            Send(new OnCleaningItemCollect(response.collectedItem, laundry.GetAmountAvailableSlots(), slotNumber));
            return true;
        }

        public async Task<bool> BuySlot() => laundry.ApplyResponse(await CleaningRequests.BuySlotResponse(laundry.playerBuildingId));

        public async Task<bool> RentSlot(string playerBuildingId, string adControlId) =>
            laundry.ApplyResponse(await CleaningRequests.RentSlotResponse(playerBuildingId, adControlId));

        /// <summary>Stores the laundry's data from a response. Returns whether the request has succeeded.</summary>
        bool ApplyResponse(WebResult<GetCleaningResponse> result)
        {
            if (!result.TryGetResponse(out var response))
                return false;

            laundry.UpdateValues(response.playerCleaning, GameData.Items);
            return true;
        }
    }
}
