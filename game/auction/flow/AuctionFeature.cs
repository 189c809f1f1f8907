namespace Vantor;

/// <summary>Registers the scenes and pages of auctions.</summary>
public sealed class AuctionFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"Assets/Auctions/{place.Id}", _ => AuctionScene.BuildScene(place));
        CharacterVoices.RegisterVoices(world.Assets);

        AddPages(world);
        AuctionProblemPopups.RegisterPopups(world);
        AddPopup(world, PowerUpBundleOffer.PageName, PowerUpBundleOffer.Build);
        AddPopup(world, PowerUpGuidePopups.KickBidderGuidePageName, PowerUpGuidePopups.BuildKickBidderGuide);

        // mystery boxes are also opened outside auctions, so the page that presents their items always exists
        PersistentSystems.RegisterSystem(world, NewItemCollected.BuildForMysteryBoxes);

        // this component also sends the reports of earlier auctions, so it is needed in the city, too
        var persistentObject = new SceneObject("auction entry");
        persistentObject.KeepAcrossScenes();
        persistentObject.Add<AuctionEntryErrorHandler>();
    }

    static void AddPages(World world)
    {
        AddPage(world, AuctionPageNames.CameraAnimation, AuctionCameraAnimation.Build);
        AddPage(world, AuctionPageNames.Results, AuctionResultsView.Build);
        AddPage(world, AuctionPageNames.ViewMode, AuctionViewMode.Build);
        AddPage(world, GuessThePricePageNames.RetryPage, GuessThePriceRetry.Build);
        AddPage(world, GuessThePricePageNames.ResultsPage, GuessThePriceResultsView.Build);
        AddPopup(world, GuessThePricePageNames.NoMoneyPage, GuessThePriceNoMoney.Build);

        // the pages that present items open by themselves when they receive an event, so they must exist before
        ScenePages.AddPage(world, new(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, NewItemBigFiveCollected.Build)
        {
            SceneName = AuctionPageNames.AuctionSceneName,
            IsCreatedInAdvance = true,
        });
        ScenePages.AddPage(world, new(AuctionPageNames.NewItem, NewItemCollected.Build)
        {
            SceneName = AuctionPageNames.AuctionSceneName,
            IsPopup = true,
            IsCreatedInAdvance = true,
        });
    }

    static void AddPage(World world, string name, Func<SceneObject, UIBasePage> build) =>
        ScenePages.AddPage(world, new(name, build) { SceneName = AuctionPageNames.AuctionSceneName });

    static void AddPopup(World world, string name, Func<SceneObject, UIBasePage> build) => ScenePages.AddPage(world, new(name, build)
    {
        SceneName = AuctionPageNames.AuctionSceneName,
        IsPopup = true,
        KeepsTopBar = true,
        IsCreatedInAdvance = true,
    });
}
