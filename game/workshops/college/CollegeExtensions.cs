namespace Vantor.RuntimeData;

/// <summary>What the client lets the college's record do: ask the server, take over its answer, and tell the others.</summary>
public static class CollegeExtensions
{
    static DatabaseItemsScriptable Items => Containers.Get<DatabaseItemsScriptable>();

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
                var time = Containers.Get<SettingsCollegeScriptable>().Data.GetAppraisalTime(slot.item!.Kind.rarity, college.timeBenefit);
                Send(new OnCollegeItemAdded(slot, college.GetAmountAvailableSlots(), (int)time.TotalSeconds));
                Send(new OnUpdateCollege());
            }
            return result;
        }

        public async Task<WebResult<ResponseHurryUpCollegeItem>> HurryUpItem(int slotNumber, bool boughtHC, bool boughtAD) =>
            college.TakeOverSlot(await CollegeRequests.HurryUp(college.playerBuildingId, slotNumber, boughtHC, boughtAD));

        public async Task<WebResult<ResponseRetryCollegeItem>> Retry(int slotNumber) => college.TakeOverSlot(await CollegeRequests.PostCollegeRetry(college.playerBuildingId, slotNumber));

        public async Task<WebResult<ResponseCollectCollegeItem>> CollectItem(int slotNumber)
        {
            // the place as it was, still with the item
            var slot = college.GetSlot(slotNumber);
            var result = await CollegeRequests.CollectItem(college.playerBuildingId, slotNumber);
            if (result is { isSuccess: true, Result: { } answer } && slot is not null)
            {
                Items.AdjustItemReference(answer.collectedItem);
                Send(new OnCollegeItemCollect(slot, answer.collectedItem, college.GetAmountAvailableSlots()));
                college.UpdateValues(answer.playerCollege, Items);
                // the next one of its kind tells the next story
                if (answer.itemCatalog is { } known)
                    Containers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(known.itemConfigId)?.numLore = known.numLore;
                // a collection may wait for what was appraised
                HelperCore.ReloadEndpoint(EndpointType.GetCollectionInfo);
                Send(new OnUpdateCollege());
            }
            return result;
        }

        public async Task<WebResult<ResponseRentCollegeSlot>> RentSlot(string adControlId) => college.TakeOver(await CollegeRequests.PostRentSlotCollege(college.playerBuildingId, adControlId));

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
