namespace Vantor;

/// <summary>Registers the scenes and pages of auctions.</summary>
public sealed class AuctionFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register($"Assets/Auctions/{place.Id}", _ => AuctionScene.Build(place));
        Add(AuctionPages.CameraAnimation, AuctionCameraAnimation.Build);
        Add(AuctionPages.Results, AuctionResultsView.Build);
        Add(AuctionPages.ViewMode, AuctionViewMode.Build);
        Add(QuizPages.Retry, GuessThePriceRetry.Build);
        Add(QuizPages.Results, GuessThePriceResultsView.Build);
        AddPopup(QuizPages.NoMoney, GuessThePriceNoMoney.Build);
        ScenePages.Add(world,
            new(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, NewItemBigFiveCollected.Build) { Scene = AuctionPages.Scene, IsCreatedWithScene = true });
        ScenePages.Add(world, new(AuctionPages.NewItem, NewItemCollected.Build) { Scene = AuctionPages.Scene, IsPopup = true, IsCreatedWithScene = true });
        CharacterVoices.Register(world.Assets);
        PersistentSystems.Add(world, NewItemCollected.BuildForMysteryBoxes);
        AuctionProblemPopups.Register(world);
        AddPopup(PowerUpBundleOffer.PageName, PowerUpBundleOffer.Build);
        AddPopup(PowerUpGuidePopups.Kick, PowerUpGuidePopups.Build);
        var entry = new SceneObject("auction entry");
        entry.KeepAcrossScenes();
        entry.Add<FailedAuctionHandler>();

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene, IsPopup = true, KeepsTopBar = true, IsCreatedWithScene = true });

        void Add(string name, Func<SceneObject, UIBasePage> build) => ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene });
    }
}
