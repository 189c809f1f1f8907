namespace Vantor;

/// <summary>
/// Builds the scene of an auction: the place, the bidders and the screens. Everything is a child of one object, so that it can be destroyed together.
/// </summary>
public static class AuctionScene
{
    /// <summary>The drawing order of the auction's screens, below the pages that open over them.</summary>
    const int ScreenOrder = 90;

    public static AuctionGenerator BuildScene(AuctionPlace place)
    {
        var root = new SceneObject(AuctionGenerator.AUCTION_SCENE_OBJECT_NAME);
        PrepareWorldForAuction(root);
        var storageUnits = AuctionPlaces.BuildPlaceAndGetStorageUnits(place);
        AnimatedHaulCarView.Build(place);

        // makes everything a child of one object, so that it can be destroyed together
        foreach (var part in root.Scene!.Roots.ToArray())
            if (part != root)
                part.SetParent(root);

        root.Add<ScenePages>(static pages => pages.sceneName = AuctionPageNames.AuctionSceneName);
        var canvas = Canvas.Create("auction", ScreenOrder, root).Object;
        var screen = canvas.AddChild("screen").FillParent();
        screen.Add<TallWindowLayer>();
        var gameplay = new SceneObject("gameplay", root);
        var inspectView = AuctionInspectView.Build(screen);
        screen.Add<UIPagesController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.AddPage(inspectView.uiPage);
        });
        var collectView = AuctionCollectView.Build(screen);

        return root.Add<AuctionGenerator>(generator =>
        {
            generator.auctionSpaces = storageUnits;
            generator.auctionScreens = canvas.Add<CanvasGroup>();
            generator.initialCamera = root.Find("opening camera");

            // the items are created below the ground, and move into the storage units later
            generator.itemSpawnParent = new SceneObject("finds", root) { LocalPosition = new(0, -4, 0) };
            generator.collectController = collectView.controller;
            generator.auctionMusic.audioClip = place.Music;
            generator.createGameplayController = () => BuildGameplay(gameplay, screen);
        });
    }

    /// <summary>Lets game time stop while the window is minimised. Restores this setting and the city's lighting when the auction is destroyed.</summary>
    static void PrepareWorldForAuction(SceneObject auction)
    {
        var world = World.Current;
        var cityLighting = world.RenderScene.Lighting;
        world.PausesWhenMinimised = true;
        auction.Destroyed += () =>
        {
            world.RenderScene.Lighting = cityLighting;
            world.PausesWhenMinimised = false;
        };
    }

    /// <summary>Creates the controller and the view for the kind of auction that the player has selected.</summary>
    static GameplayController BuildGameplay(SceneObject parent, SceneObject screen) => GameData.Gameplay.selectedAuction.gameplayType switch
    {
        GameplayType.BID_OR_PASS => BuildBidding<BidOrPassGameplayController, BidOrPassGameplayView, ClassicAuctioneer, BidderBot>(parent, screen),
        GameplayType.DUTCH => BuildBidding<DutchGameplayController, DutchGameplayView, DutchAuctioneer, DutchBidderBot>(parent, screen),
        GameplayType.BIG_5 => BuildBidding<Big5GameplayController, Big5GameplayView, ClassicAuctioneer, BidderBot>(parent, screen),
        GameplayType.GUESS_THE_PRICE => BuildQuiz(parent, screen),
        _ => BuildBidding<ClassicAuctionGameplayController, ClassicAuctionGameplayView, ClassicAuctioneer, BidderBot>(parent, screen),
    };

    static GuessThePriceGameplayController BuildQuiz(SceneObject parent, SceneObject screen)
    {
        var view = GuessThePriceGameplayView.Build(screen, GameData.Gameplay.auctionUnitModels.Count);

        // draws the quiz behind the pages for inspecting and collecting, although it is created after them
        view.Object.SetAsFirstSibling();
        return parent.Add<GuessThePriceGameplayController>();
    }

    /// <summary>
    /// Creates the auctioneer, the bidders, the view and the controller. The auctioneer comes first, because it must calculate the next price before a rival
    /// reacts to the last bid.
    /// </summary>
    static TController BuildBidding<TController, TView, TAuctioneer, TBot>(SceneObject parent, SceneObject screen)
        where TController : ClassicAuctionGameplayController, new() where TView : ClassicAuctionGameplayView, new()
        where TAuctioneer : AuctioneerBase, new() where TBot : BidderBot, new()
    {
        var auctioneer = parent.Add<TAuctioneer>(created => AddAuctioneerSounds(created, parent));
        parent.Add<NextBidderSystem>();
        BidderBot[] bots = [.. GameData.Gameplay.botNames.Select(name => BuildRival<TBot>(new(name, parent)))];
        var player = new SceneObject("player", parent).Add<BidderPlayer>();

        // draws the bidding behind the pages for inspecting and collecting, although it is created after them
        ClassicAuctionGameplayView.Build<TView>(screen).Object.SetAsFirstSibling();

        return parent.Add<TController>(controller =>
        {
            controller.auctioneer = auctioneer;
            controller.bidderBots = bots;
            controller.bidderPlayer = player;
            controller.startAuctionFeedbacks = AddSound(parent, AudioList.AUCTION_START);
            controller.endAuctionFeedbacks = AddSound(parent, "auction_end");
        });
    }

    static void AddAuctioneerSounds(AuctioneerBase auctioneer, SceneObject parent)
    {
        auctioneer.auctioneerOpenedFeedback = AddSound(parent, AudioList.AUCTIONEER_OPENED);

        // only the classic auctioneer says "going once" and "going twice"
        if (auctioneer is ClassicAuctioneer classicAuctioneer)
        {
            classicAuctioneer.auctioneerGoingOnceFeedback = AddSound(parent, AudioList.AUCTIONEER_ONCE);
            classicAuctioneer.auctioneerGoingTwiceFeedback = AddSound(parent, AudioList.AUCTIONEER_TWICE);
        }
    }

    static FeedbacksSystem AddSound(SceneObject parent, SoundName sound) => parent.AddFeedbackEffects(new AudioFeedback(sound));

    static TBot BuildRival<TBot>(SceneObject parent) where TBot : BidderBot, new()
    {
        var voice = parent.Add<FeedbacksSystem>();
        return parent.Add<TBot>(bot => bot.auctionBidFeedback = voice);
    }
}
