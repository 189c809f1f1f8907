namespace Tests.Game.Auction;

public sealed class RivalsTests : WorldTest
{
    [Fact]
    public void Rival_speaks_after_winning_a_unit_despite_a_recent_remark()
    {
        FeatureLoader.AddAllFeatures(World);
        SampleCity.EnsurePlayerExists();
        var gameplay = DataContainers.Get<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById("coast_1")!;
        gameplay.characterData = [new(CharacterType.EDGAR, CharacterMood.BALANCED, [], [])];
        UIBidderThumb.Build(Canvas.Create("auction").Object, 0, -1);
        var said = new List<string>();
        EventManager.Instance.AddListener<TriggerBidderDialogue>(e =>
        {
            if (e.doShow)
                said.Add(e.text);
        });
        StepWorld();
        EventManager.Instance.DispatchEvent(new OnAuctionGoingTwice(0, 500));
        StepWorld(30);
        EventManager.Instance.DispatchEvent(new OnAuctionClosed(0, 500, new ClassicAuctionUnitModel([], new(Task.FromResult<List<ItemView>>([])), 0)));
        StepWorld(30);
        Assert.Equal(2, said.Distinct().Count());
    }
}
