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
        var world = World.Current;
        var root = new SceneObject(AuctionGenerator.AUCTION_SCENE_OBJECT_NAME);
        var light = world.RenderScene.Lighting;
        world.PausesWhenMinimised = true;
        root.Destroyed += () => (world.RenderScene.Lighting, world.PausesWhenMinimised) = (light, false);
        var spaces = AuctionPlaces.BuildPlaceAndGetStorageUnits(place);
        AnimatedHaulCarView.Build(place);

        // makes everything a child of one object, so that it can be destroyed together
        foreach (var part in root.Scene!.Roots.ToArray())
            if (part != root)
                part.SetParent(root);
        root.Add<ScenePages>(static pages => pages.sceneName = AuctionPageNames.AuctionSceneName);
        var screen = Canvas.Create("auction", ScreenOrder, root).Object;
        var gameplay = new SceneObject("gameplay", root);
        var inspect = AuctionInspectView.Build(screen);
        screen.Add<UIPagesController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.AddPage(inspect.uiPage);
        });
        var collect = AuctionCollectView.Build(screen);
        return root.Add<AuctionGenerator>(generator =>
        {
            generator.auctionSpaces = spaces;
            generator.auctionScreens = screen.Add<CanvasGroup>();
            generator.initialCamera = root.Find("opening camera");
            generator.itemSpawnParent = new SceneObject("finds", root) { LocalPosition = new(0, -4, 0) };
            generator.collectController = collect.controller;
            generator.auctionMusic.audioClip = place.Music;
            generator.createGameplayController = () => GameData.Gameplay.selectedAuction.gameplayType switch
            {
                GameplayType.BID_OR_PASS => BuildBidding<BidOrPassGameplayController, BidOrPassGameplayView, ClassicAuctioneer, BidderBot>(gameplay, screen),
                GameplayType.DUTCH => BuildBidding<DutchGameplayController, DutchGameplayView, DutchAuctioneer, DutchBidderBot>(gameplay, screen),
                GameplayType.BIG_5 => BuildBidding<Big5GameplayController, Big5GameplayView, ClassicAuctioneer, BidderBot>(gameplay, screen),
                GameplayType.GUESS_THE_PRICE => BuildQuiz(gameplay, screen),
                _ => BuildBidding<ClassicAuctionGameplayController, ClassicAuctionGameplayView, ClassicAuctioneer, BidderBot>(gameplay, screen),
            };
        });
    }

    static GuessThePriceGameplayController BuildQuiz(SceneObject parent, SceneObject screen)
    {
        GuessThePriceGameplayView.Build(screen, GameData.Gameplay.auctionUnitModels.Count).Object.SetAsFirstSibling();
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
        var auctioneer = parent.Add<TAuctioneer>(created =>
        {
            created.auctioneerOpenedFeedback = Heard(AudioList.AUCTIONEER_OPENED);
            if (created is ClassicAuctioneer classic)
                (classic.auctioneerGoingOnceFeedback, classic.auctioneerGoingTwiceFeedback) =
                    (Heard(AudioList.AUCTIONEER_ONCE), Heard(AudioList.AUCTIONEER_TWICE));
        });
        parent.Add<NextBidderSystem>();
        BidderBot[] bots = [.. GameData.Gameplay.botNames.Select(name => BuildRival<TBot>(new(name, parent)))];
        var player = new SceneObject("player", parent).Add<BidderPlayer>();
        ClassicAuctionGameplayView.Build<TView>(screen).Object.SetAsFirstSibling();
        return parent.Add<TController>(controller =>
        {
            controller.auctioneer = auctioneer;
            controller.bidderBots = bots;
            controller.bidderPlayer = player;
            (controller.startAuctionFeedbacks, controller.endAuctionFeedbacks) = (Heard(AudioList.AUCTION_START), Heard("auction_end"));
        });

        FeedbacksSystem Heard(SoundName sound) => parent.AddFeedbackEffects(new AudioFeedback(sound));
    }

    static TBot BuildRival<TBot>(SceneObject parent) where TBot : BidderBot, new()
    {
        var voice = parent.Add<FeedbacksSystem>();
        return parent.Add<TBot>(bot => bot.auctionBidFeedback = voice);
    }
}
