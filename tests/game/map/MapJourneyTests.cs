using Tests.Game.City;

namespace Tests.Game.Map;

public abstract class MapGameTest(SampleProgress progress = SampleProgress.New) : CityGameTest(progress)
{
    protected static PlayerMapLocalGameplayPinsData Map => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    protected void GoToMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitFor(MapPages.Map);
    }

    protected void TapSign(BaseGameplayPin pin)
    {
        World.Tap(World.Cameras.ToScreen(pin.pinReferences.sign.Object.Get<BoxCollider>()!.Bounds.Centre));
        Step(2);
    }
}

public sealed class MapJourneyTests : MapGameTest
{
    [Fact]
    public void The_way_leads_from_the_city_over_the_map_into_an_auction()
    {
        Begin();
        GoToMap();
        TapSign(Map.GetPinOnMap("Auction_Core_1")!);
        WaitFor(MapPages.Info);
        GoBack();
        WaitFor(MapPages.Map);
        // a sign that beckons is there all the time
        for (var times = 0; times < 12; times++)
        {
            Assert.InRange(Map.GetPinOnMap("Auction_Core_1")!.pinReferences.sign.Object.WorldScale.X, 1, 3);
            Step(40);
        }
        TapSign(Map.GetPinOnMap("Auction_Core_1")!);
        WaitFor(MapPages.Info);
        var energy = Player.playerWallet.energy;
        Press(World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.ActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && Player.playerWallet.energy < energy);
        Assert.False(Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data.doingFeedback);
    }

    [Fact]
    public void A_letter_comes_once_and_shows_the_way_to_where_it_invites()
    {
        Begin();
        Player.playerGameplayData.SetAuctionInvite(new() { pinConfigId = "Invite_lost_temple", endDateTime = GameTimeController.GetServerCurrentTime().AddHours(2) }, showInvite: true);
        HelperCity.GoToCityPage();
        WaitFor(MapPages.Invitation);
        var letter = World.Scenes.Find<CityAuctionInvitationView>()!;
        RunUntil(() => letter.buttonToOpen.ActiveInHierarchy);
        Press(letter.buttonToOpen.Get<ButtonUI>()!);
        RunUntil(() => letter.letterContent.Interactable);
        letter.Close();
        WaitFor(CityPages.Main);
        Send(new TriggerChangePage(MapPages.Invitation));
        WaitFor(MapPages.Invitation);
        letter.GoToPin();
        WaitFor(MapPages.Info);
        Assert.Equal("Invite_lost_temple", Map.selectedPin!.gameplayPinData.id);
    }

    [Fact]
    public void Who_leaves_while_pins_open_finds_city_and_map_as_they_should_be()
    {
        Begin();
        for (var steps = 10; steps < 400; steps += 97)
        {
            HelperCore.GoToGameplayPin(null, null);
            RunUntil(() => Map.gameplayPins.Count > 0 && Containers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP);
            Step(steps);
            Send(new TriggerMapGoToCity());
            RunUntil(static () => IsCityFree);
        }
        // nobody sees the rest open one by one when he wants to be somewhere at once
        HelperCore.GoToGameplayPin(null, null, immediate: true);
        WaitFor(MapPages.Map);
        Assert.Equal(PinGameplayState.ENABLED, Map.GetPinSaveOnMap("Auction_Core_1")!.pinState);
        Assert.Empty(Map.pinsNeedingDoFeedback);
    }
}

public sealed class FullMapTests() : MapGameTest(SampleProgress.Full)
{
    const float Half = 2.5f, Share = 0.25f;

    /// <summary>The board of a sign as it lies on the screen.</summary>
    Box2 BoardOf(BaseGameplayPin pin)
    {
        var sign = pin.pinReferences.sign.Object;
        var corners = ((Vector3[])[new(-Half, 5 - Half, 0), new(Half, 5 + Half, 0)]).Select(corner => World.Cameras.ToScreen(Vector3.Transform(corner, sign.ToWorld))).ToArray();
        return corners[0].Z > 0 ? new(new(corners[0].X, corners[0].Y), new(corners[1].X, corners[1].Y)) : default;
    }

    [Fact]
    public void No_sign_covers_another_from_near_or_far()
    {
        Begin();
        GoToMap();
        foreach (var zoom in (float[])[60, 100, 170])
        {
            Containers.Get<RuntimeCameraStateScriptable>().Data.SetCurrentZoom(zoom);
            Step(90);
            var boards = Map.gameplayPins.Where(static pin => pin.isShow).Select(pin => (pin.gameplayPinData.id, Box: BoardOf(pin)))
                .Where(one => new Box2(Vector2.Zero, World.Ui.ScreenSize).Contains(one.Box.Centre)).ToArray();
            Assert.NotEmpty(boards);
            foreach (var (one, index) in boards.Select(static (one, index) => (one, index)))
                foreach (var other in boards.Skip(index + 1))
                {
                    var width = Math.Min(one.Box.Max.X, other.Box.Max.X) - Math.Max(one.Box.Min.X, other.Box.Min.X);
                    var height = Math.Min(one.Box.Max.Y, other.Box.Max.Y) - Math.Max(one.Box.Min.Y, other.Box.Min.Y);
                    Assert.True(width <= 0 || height <= 0 || width * height < Share * Math.Min(one.Box.Size.X * one.Box.Size.Y, other.Box.Size.X * other.Box.Size.Y), $"{one.id} and {other.id} from {zoom}");
                }
        }
    }
}
