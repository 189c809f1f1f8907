namespace Vantor;

/// <summary>Registers the places and pages of auctions.</summary>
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
        ScenePages.Add(world, new(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, NewItemBigFiveCollected.Build) { Scene = AuctionPages.Scene, HearsEvents = true });
        ScenePages.Add(world, new(AuctionPages.NewItem, NewItemCollected.Build) { Scene = AuctionPages.Scene, IsPopup = true, HearsEvents = true });
        CharacterVoices.Register(world.Assets);
        LastingSystems.Add(world, NewItemCollected.BuildForBoxes);
        AuctionNotices.Register(world);
        AddPopup(PowerUpBundleOffer.PageName, PowerUpBundleOffer.Build);
        AddPopup(PowerUpGuides.Kick, PowerUpGuides.Build);
        var entry = new SceneObject("auction entry");
        entry.KeepAcrossScenes();
        entry.Add<AuctionEntry>();

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) => ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene, IsPopup = true, KeepsTopBar = true, HearsEvents = true });

        void Add(string name, Func<SceneObject, UIBasePage> build) => ScenePages.Add(world, new(name, build) { Scene = AuctionPages.Scene });
    }
}
