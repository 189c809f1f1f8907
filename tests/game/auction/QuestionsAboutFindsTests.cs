using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Auction after auction, by somebody whose storage is full of pieces for collections.</summary>
public sealed class QuestionsAboutFindsTests() : AuctionGameTest(SampleProgress.Middle)
{
    static bool IsNeeded(RuntimeItemData item) => Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item);

    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    DraggableItemScrollView Row => Shop.inventory.uiItemList.optionalItemScrollView;

    [Fact]
    public void Collections_are_asked_about_only_for_finds_that_they_still_need()
    {
        Begin();
        Enrich();
        var (question, asked, unasked) = ("", 0, 0);
        EventManager.Instance.AddListener<TriggerOpenPopup>(open =>
        {
            if (open.targetPopup != "IN_HAUL_CONFIRMATION")
                return;
            var controller = World.Scenes.Find<HaulController>()!;
            question = controller.Question.key;
            if (IsAboutCollections())
                Assert.All(controller.Doubtful, static item => Assert.True(IsNeeded(item)));
        });
        EventManager.Instance.AddListener<OnHaulFinished>(_ =>
        {
            var left = Containers.Get<RuntimeHaulScriptable>().Data.GetItemsNotOnCar();
            Assert.Equal(left.Exists(IsNeeded), IsAboutCollections());
            asked += IsAboutCollections() ? 1 : 0;
            unasked += left.Count(static item => item.Kind.HasCollection() && !IsNeeded(item));
            question = "";
        });
        for (var auction = 0; auction < 3; auction++)
        {
            var before = Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);
            Enter("coast_5");
            PlayUntil(static () => IsHome, static _ => true);
            RunUntil(static () => !AuctionReports.HasUnsent);
            VisitShop();
            var home = Player.playerInventory.itemsData.Select(static item => item.playerItemId).Except(before).Order().ToList();
            Assert.NotEmpty(home);
            Assert.Equal((0, string.Join(' ', home)), (Row.scrollRect.Offset.X, string.Join(' ', Row.myItems.Take(home.Count).Select(static cell => cell.runtimeItemData!.playerItemId).Order())));
            SellFirst();

            Row.scrollRect.Offset = new(700, 0);
            Leave();
            VisitShop();
            Assert.Equal(700, Row.scrollRect.Offset.X);
            Leave();
        }
        Assert.True(asked > 0 && unasked > 0, $"{asked} questions, and {unasked} finds left without one");

        bool IsAboutCollections() => question is "haul_collection_item" or "haul_BF_item";
    }

    void VisitShop()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        // the drawer has opened
        Rest(150);
    }

    void Leave()
    {
        GoBack();
        RunUntil(static () => IsCityFree);
    }

    void SellFirst()
    {
        foreach (var slot in Shop.GetSlots())
            if (slot.GetOfferData() is { IsOnTable: true } offer)
            {
                Run(Shop.AcceptOffer(slot, offer));
                Rest(60);
            }
        var find = Row.myItems[0].runtimeItemData!;
        var isNeeded = IsNeeded(find);
        Press(Row.myItems[0]);
        RunUntil(() => HasQuestion() || IsDoraAsking() || !Player.playerInventory.itemsData.Exists(item => item.playerItemId == find.playerItemId));
        Assert.Equal(isNeeded, HasQuestion());
        Rest(40);
        if (isNeeded)
            Press(World.Scenes.Find<ImportantItemConfirmationView>()!.Object.GetAllInBranch<ButtonUI>().First(static one => one.Object.Name == "important_no").button);
        else if (IsDoraAsking())
            Press(Shop.scoutDialog.cancelButton);
        Rest(60);

        static bool HasQuestion() => Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName;

        bool IsDoraAsking() => Shop.scoutDialog.Object.ActiveInHierarchy && Shop.scoutDialog.cancelButton.button.IsWithinReach;
    }
}
