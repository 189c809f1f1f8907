namespace Vantor.RuntimeData;

/// <summary>Operations on the college's data. Each sends a request to the server and applies the response. All except GetCollege also send events.</summary>
public static class CollegeDataExtensions
{
    extension(PlayerCollegeData college)
    {
        /// <summary>Loads the whole college from the server.</summary>
        public async Task<WebResult<ResponseGetCollege>> GetCollege(string playerBuildingId)
        {
            var result = await CollegeRequests.GetCollege(playerBuildingId);
            if (result.TryGetResponse(out var response))
                college.UpdateValues(response.playerCollege, GameData.Items);
            return result;
        }

        /// <summary>Puts an item into a slot, which starts its appraisal.</summary>
        public async Task<WebResult<ResponsePostItemToCollege>> AddItem(int slotNumber, string playerItemId)
        {
            var result = await CollegeRequests.AddItem(college.playerBuildingId, slotNumber, playerItemId);
            if (result.TryGetResponse(out var response))
            {
                var slot = college.UpdateSlot(response.collegeSlot, GameData.Items);
                var settings = GameData.Get<SettingsCollegeScriptable>().Data;
                var appraisalTime = settings.GetAppraisalTime(slot.item!.Definition.rarity, college.timeBenefit);
                Send(new OnCollegeItemAdded(slot, college.GetAmountAvailableSlots(), (int)appraisalTime.TotalSeconds));
                Send(new OnUpdateCollege());
            }

            return result;
        }

        /// <summary>Finishes an appraisal immediately for gems, or shortens it after an ad.</summary>
        public async Task<WebResult<ResponseHurryUpCollegeItem>> HurryUpItem(int slotNumber, bool paysWithGems, bool paysWithAd)
        {
            var result = await CollegeRequests.HurryUp(college.playerBuildingId, slotNumber, paysWithGems, paysWithAd);
            college.ApplySlotResponse(result);
            return result;
        }

        /// <summary>Has a replica appraised once more, for gems. The slot then contains the new result.</summary>
        public async Task<WebResult<ResponseRetryCollegeItem>> RetryAppraisal(int slotNumber)
        {
            var result = await CollegeRequests.PostCollegeRetry(college.playerBuildingId, slotNumber);
            college.ApplySlotResponse(result);
            return result;
        }

        /// <summary>Moves an appraised item from its slot to the player's storage.</summary>
        public async Task<WebResult<ResponseCollectCollegeItem>> CollectItem(int slotNumber)
        {
            // remembers the slot with its item, because the slot in the response is empty
            var slotWithItem = college.GetSlot(slotNumber);
            var result = await CollegeRequests.CollectItem(college.playerBuildingId, slotNumber);
            if (slotWithItem is not null && result.TryGetResponse(out var response))
                college.ApplyCollectedItem(slotWithItem, response);
            return result;
        }

        /// <summary>Applies the response after an item was collected: updates the college, the item's unlocked stories and the collections.</summary>
        void ApplyCollectedItem(CollegeSlotData slotWithItem, ResponseCollectCollegeItem response)
        {
            // the item in the response isn't linked to the settings of its kind yet
            GameData.Items.AdjustItemReference(response.collectedItem);

            // sent before the update, so that the event doesn't count the slot that becomes free
            Send(new OnCollegeItemCollect(slotWithItem, response.collectedItem, college.GetAmountAvailableSlots()));

            college.UpdateValues(response.playerCollege, GameData.Items);
            if (response.itemCatalog is { } catalogEntry)
                StoreUnlockedStoryCount(catalogEntry);

            // usually, the event about new items reloads the collections, but this item isn't new
            HelperCore.ReloadEndpoint(EndpointType.GetCollectionInfo);
            Send(new OnUpdateCollege());
        }

        /// <summary>Rents a slot for some time. The player has watched an ad for it.</summary>
        public async Task<WebResult<ResponseRentCollegeSlot>> RentSlot(string adControlId)
        {
            var result = await CollegeRequests.PostRentSlotCollege(college.playerBuildingId, adControlId);
            college.ApplyCollegeResponse(result);
            return result;
        }

        public async Task<WebResult<ResponseGetCollege>> BuySlot()
        {
            var result = await CollegeRequests.BuySlotResponse(college.playerBuildingId);
            college.ApplyCollegeResponse(result);
            return result;
        }

        /// <summary>Updates the whole college, if the request has succeeded.</summary>
        void ApplyCollegeResponse<T>(WebResult<T> result) where T : ResponseGetCollege
        {
            if (!result.TryGetResponse(out var response))
                return;

            college.UpdateValues(response.playerCollege, GameData.Items);
            Send(new OnUpdateCollege());
        }

        /// <summary>Updates one slot of the college, if the request has succeeded.</summary>
        void ApplySlotResponse<T>(WebResult<T> result) where T : CollegeSlotResponseBase
        {
            if (!result.TryGetResponse(out var response))
                return;

            college.UpdateSlot(response.collegeSlot, GameData.Items);
            Send(new OnUpdateCollege());
        }
    }

    /// <summary>Stores how many stories about this kind of item the player has unlocked.</summary>
    static void StoreUnlockedStoryCount(CatalogSaveData newEntry)
    {
        var catalog = GameData.Catalog;
        var entry = catalog.GetCatalogSaveDataByItemConfigId(newEntry.itemConfigId);
        entry?.numLore = newEntry.numLore;
    }
}
