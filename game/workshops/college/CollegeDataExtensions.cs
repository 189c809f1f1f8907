namespace Vantor.RuntimeData;

/// <summary>Operations on the college's data. Each sends a request to the server and applies the response. All except GetCollege also send events.</summary>
public static class CollegeDataExtensions
{
    static DatabaseItemsScriptable Items => DataContainers.Get<DatabaseItemsScriptable>();

    extension(PlayerCollegeData college)
    {
        public async Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId)
        {
            var result = await CollegeRequests.GetCollege(playerBuildingId);
            if (result is { isSuccess: true, Result: { } response })
                college.UpdateValues(response.playerCollege, Items);
            return result;
        }

        public async Task<WebResult<ResponsePostItemToCollege>> AddItem(int slotNumber, string playerItemId)
        {
            var result = await CollegeRequests.AddItem(college.playerBuildingId, slotNumber, playerItemId);
            if (result is { isSuccess: true, Result: { } response })
            {
                var slot = college.UpdateSlot(response.collegeSlot, Items);
                var time = DataContainers.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(slot.item!.Definition.rarity, college.timeBenefit);
                Send(new OnCollegeItemAdded(slot, college.GetAmountAvailableSlots(), (int)time.TotalSeconds));
                Send(new OnUpdateCollege());
            }

            return result;
        }

        public async Task<WebResult<ResponseHurryUpCollegeItem>> HurryUpItem(int slotNumber, bool paysWithGems, bool paysWithAd) =>
            college.ApplySlotResponse(await CollegeRequests.HurryUp(college.playerBuildingId, slotNumber, paysWithGems, paysWithAd));

        public async Task<WebResult<ResponseRetryCollegeItem>> RetryAppraisal(int slotNumber) =>
            college.ApplySlotResponse(await CollegeRequests.PostCollegeRetry(college.playerBuildingId, slotNumber));

        public async Task<WebResult<ResponseCollectCollegeItem>> CollectItem(int slotNumber)
        {
            // remembers the slot with its item, because the response empties the slot
            var slot = college.GetSlot(slotNumber);
            var result = await CollegeRequests.CollectItem(college.playerBuildingId, slotNumber);
            if (result is { isSuccess: true, Result: { } response } && slot is not null)
            {
                Items.AdjustItemReference(response.collectedItem);
                Send(new OnCollegeItemCollect(slot, response.collectedItem, college.GetAmountAvailableSlots()));
                college.UpdateValues(response.playerCollege, Items);

                // stores how many stories about this item type the player has unlocked
                if (response.itemCatalog is { } catalogEntry)
                    DataContainers.Get<RuntimeCatalogScriptable>().Data
                        .GetCatalogSaveDataByItemConfigId(catalogEntry.itemConfigId)?.numLore = catalogEntry.numLore;

                // reloads the collections, because this request doesn't send the event about new items, which usually reloads them
                HelperCore.ReloadEndpoint(EndpointType.GetCollectionInfo);
                Send(new OnUpdateCollege());
            }

            return result;
        }

        public async Task<WebResult<ResponseRentCollegeSlot>> RentSlot(string adControlId) =>
            college.ApplyResponse(await CollegeRequests.PostRentSlotCollege(college.playerBuildingId, adControlId));

        public async Task<WebResult<ResponseGetCollege>> BuySlot() => college.ApplyResponse(await CollegeRequests.BuySlotResponse(college.playerBuildingId));

        WebResult<T> ApplyResponse<T>(WebResult<T> result) where T : ResponseGetCollege
        {
            if (result is { isSuccess: true, Result: { } response })
            {
                college.UpdateValues(response.playerCollege, Items);
                Send(new OnUpdateCollege());
            }

            return result;
        }

        WebResult<T> ApplySlotResponse<T>(WebResult<T> result) where T : CollegeSlotResponseBase
        {
            if (result is { isSuccess: true, Result: { } response })
            {
                college.UpdateSlot(response.collegeSlot, Items);
                Send(new OnUpdateCollege());
            }

            return result;
        }
    }
}
