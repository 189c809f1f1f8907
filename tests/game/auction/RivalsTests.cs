namespace Tests.Game.Auction;

public sealed class RivalsTests : WorldTest
{
    [Fact]
    public void Rival_speaks_after_winning_a_unit_despite_a_recent_remark()
    {
        FeatureLoader.AddAllFeatures(World);
        SampleCity.EnsurePlayerExists();
        const int rival = 0, price = 500;
        BuildSpeakingPortrait(rival);

        // records what the rival says; the same event also hides the speech balloon again
        var remarks = new HashSet<string>();
        EventManager.Instance.AddListener<TriggerBidderDialogue>(e =>
        {
            if (e.doShow)
                remarks.Add(e.text);
        });
        StepWorld();

        // the rival makes a remark just before the sale
        EventManager.Instance.DispatchEvent(new OnAuctionGoingTwice(rival, price));
        StepWorld(30);
        Assert.Single(remarks);

        // half a second later the rival has won the unit, and must speak again
        var wonUnit = new ClassicAuctionUnitModel(itemsData: [], itemViews: new(Task.FromResult<List<ItemView>>([])), unitIndex: 0);
        EventManager.Instance.DispatchEvent(new OnAuctionClosed(rival, price, wonUnit));
        StepWorld(30);
        Assert.Equal(2, remarks.Count);
    }

    [Fact]
    public void Speech_balloon_pops_up_only_once_if_a_remark_replaces_the_bid_at_once()
    {
        var balloon = UIAuctionDialogView.BuildBidderBalloon(Canvas.Create("auction").Object, SpeechBalloonTailSide.Left);
        balloon.ShowBotDialog(ExpressionType.NEUTRAL, "500", isBid: true);
        balloon.ShowBotDialog(ExpressionType.HAPPY, "Nobody else?", isBid: false);

        // the animation is over after a quarter of a second, and the balloon must then keep its size
        StepWorld(20);
        Assert.Equal(Vector3.One, balloon.Object.LocalScale);
    }

    /// <summary>Builds the portrait of the only rival in an auction, which makes the rival's remarks.</summary>
    static void BuildSpeakingPortrait(int rival)
    {
        GameData.Gameplay.selectedAuction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;
        GameData.Gameplay.characterData = [new(CharacterType.EDGAR, CharacterMood.BALANCED, [], [])];
        UIBidderThumb.Build(Canvas.Create("auction").Object, rival, exitDirection: -1);
    }
}
