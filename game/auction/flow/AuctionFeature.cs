namespace Vantor;

/// <summary>Registers the scenes and pages of auctions.</summary>
public sealed class AuctionFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"Assets/Auctions/{place.Id}", _ => AuctionScene.BuildScene(place));
        Add(AuctionPageNames.CameraAnimation, AuctionCameraAnimation.Build);
        Add(AuctionPageNames.Results, AuctionResultsView.Build);
        Add(AuctionPageNames.ViewMode, AuctionViewMode.Build);
        Add(GuessThePricePageNames.RetryPage, GuessThePriceRetry.Build);
        Add(GuessThePricePageNames.ResultsPage, GuessThePriceResultsView.Build);
        AddPopup(GuessThePricePageNames.NoMoneyPage, GuessThePriceNoMoney.Build);
        ScenePages.AddPage(world,
            new(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, NewItemBigFiveCollected.Build)
            {
                SceneName = AuctionPageNames.AuctionSceneName,
                IsCreatedInAdvance = true,
            });
        ScenePages.AddPage(world,
            new(AuctionPageNames.NewItem, NewItemCollected.Build) { SceneName = AuctionPageNames.AuctionSceneName, IsPopup = true, IsCreatedInAdvance = true });
        CharacterVoices.RegisterVoices(world.Assets);
        PersistentSystems.RegisterSystem(world, NewItemCollected.BuildForMysteryBoxes);
        AuctionProblemPopups.RegisterPopups(world);
        AddPopup(PowerUpBundleOffer.PageName, PowerUpBundleOffer.Build);
        AddPopup(PowerUpGuidePopups.KickBidderGuidePageName, PowerUpGuidePopups.BuildKickBidderGuide);
        var entry = new SceneObject("auction entry");
        entry.KeepAcrossScenes();
        entry.Add<AuctionEntryErrorHandler>();

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.AddPage(world,
                new(name, build) { SceneName = AuctionPageNames.AuctionSceneName, IsPopup = true, KeepsTopBar = true, IsCreatedInAdvance = true });

        void Add(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.AuctionSceneName });
    }
}
