namespace Tests.Game.Auction;

public sealed class RivalsTests : WorldTest
{
    [Fact]
    public void Rival_speaks_after_winning_a_unit_despite_a_recent_remark()
    {
        FeatureLoader.AddAllFeatures(World);
        SampleCity.EnsurePlayerExists();

        // creates the portrait of a single rival, which makes the remarks
        const int rival = 0, price = 500;
        var gameplay = GameData.Gameplay;
        gameplay.selectedAuction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;
        gameplay.characterData = [new(CharacterType.EDGAR, CharacterMood.BALANCED, [], [])];
        UIBidderThumb.Build(Canvas.Create("auction").Object, rival, exitDirection: -1);

        var remarks = new HashSet<string>();
        EventManager.Instance.AddListener<TriggerBidderDialogue>(e =>
        {
            if (e.doShow)
                remarks.Add(e.text);
        });
        StepWorld();

        // the rival must speak just before the sale, and again half a second later after it
        EventManager.Instance.DispatchEvent(new OnAuctionGoingTwice(rival, price));
        StepWorld(30);
        var unit = new ClassicAuctionUnitModel(itemsData: [], itemViews: new(Task.FromResult<List<ItemView>>([])), unitIndex: 0);
        EventManager.Instance.DispatchEvent(new OnAuctionClosed(rival, price, unit));
        StepWorld(30);
        Assert.Equal(2, remarks.Count);
    }
}
