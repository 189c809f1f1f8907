namespace Vantor.RuntimeData;

/// <summary>The client's operations on the college's record. They send requests, apply the answers and send events.</summary>
public static class CollegeExtensions
{
    static DatabaseItemsScriptable Items => DataContainers.Get<DatabaseItemsScriptable>();

    extension(PlayerCollegeData college)
    {
        public async Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId)
        {
            var result = await CollegeRequests.GetCollege(playerBuildingId);
            if (result is { isSuccess: true, Result: { } answer })
                college.UpdateValues(answer.playerCollege, Items);
            return result;
        }

        public async Task<WebResult<ResponsePostItemToCollege>> AddItem(int slotNumber, string playerItemId)
        {
            var result = await CollegeRequests.AddItem(college.playerBuildingId, slotNumber, playerItemId);
            if (result is { isSuccess: true, Result: { } answer })
            {
                var slot = college.UpdateSlot(answer.collegeSlot, Items);
                var time = DataContainers.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(slot.item!.Kind.rarity, college.timeBenefit);
                Send(new OnCollegeItemAdded(slot, college.GetAmountAvailableSlots(), (int)time.TotalSeconds));
                Send(new OnUpdateCollege());
            }
            return result;
        }

        public async Task<WebResult<ResponseHurryUpCollegeItem>> HurryUpItem(int slotNumber, bool boughtHC, bool boughtAD) =>
            college.TakeOverSlot(await CollegeRequests.HurryUp(college.playerBuildingId, slotNumber, boughtHC, boughtAD));

        public async Task<WebResult<ResponseRetryCollegeItem>> Retry(int slotNumber) =>
            college.TakeOverSlot(await CollegeRequests.PostCollegeRetry(college.playerBuildingId, slotNumber));

        public async Task<WebResult<ResponseCollectCollegeItem>> CollectItem(int slotNumber)
        {
            // the slot as it was before the request, with the item still in it
            var slot = college.GetSlot(slotNumber);
            var result = await CollegeRequests.CollectItem(college.playerBuildingId, slotNumber);
            if (result is { isSuccess: true, Result: { } answer } && slot is not null)
            {
                Items.AdjustItemReference(answer.collectedItem);
                Send(new OnCollegeItemCollect(slot, answer.collectedItem, college.GetAmountAvailableSlots()));
                college.UpdateValues(answer.playerCollege, Items);
                // the next item of this kind unlocks the next story
                if (answer.itemCatalog is { } known)
                    DataContainers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(known.itemConfigId)?.numLore = known.numLore;
                // the appraised item may now fit into a collection
                HelperCore.ReloadEndpoint(EndpointType.GetCollectionInfo);
                Send(new OnUpdateCollege());
            }
            return result;
        }

        public async Task<WebResult<ResponseRentCollegeSlot>> RentSlot(string adControlId) =>
            college.TakeOver(await CollegeRequests.PostRentSlotCollege(college.playerBuildingId, adControlId));

        public async Task<WebResult<ResponseGetCollege>> BuySlot() => college.TakeOver(await CollegeRequests.BuySlotResponse(college.playerBuildingId));

        WebResult<T> TakeOver<T>(WebResult<T> result) where T : ResponseGetCollege
        {
            if (result is { isSuccess: true, Result: { } answer })
            {
                college.UpdateValues(answer.playerCollege, Items);
                Send(new OnUpdateCollege());
            }
            return result;
        }

        WebResult<T> TakeOverSlot<T>(WebResult<T> result) where T : ResponseCollegeSlot
        {
            if (result is { isSuccess: true, Result: { } answer })
            {
                college.UpdateSlot(answer.collegeSlot, Items);
                Send(new OnUpdateCollege());
            }
            return result;
        }
    }
}
