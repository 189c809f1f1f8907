using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Taps and drags at random in each workshop. No item or price may count twice.</summary>
public sealed class WildWorkshopTests : WorkshopJourneyTest
{
    const int Acts = 90;

    readonly Random chance = new(5);

    T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

    [Fact]
    public void Whatever_he_does_there_nothing_is_doubled_or_stuck()
    {
        Enter<CleaningController>(BuildingType.CLEANING);
        foreach (var type in (BuildingType[])[BuildingType.CLEANING, BuildingType.REPAIRSHOP,
            BuildingType.COLLEGE, BuildingType.DISMANTLE, BuildingType.ASSEMBLE])
        {
            for (var acts = 0; acts < Acts; acts++)
            {
                if (IsCityFree)
                {
                    HelperCity.GoDirectlyTo(type, true, true);
                    RunUntil(static () => !IsCityFree);
                    RunSteps(90);
                }
                Act();
                RunSteps(Pick([1, 10, 30, 90]));
            }
            // waits until all animations have ended, and returns to the city
            RunSteps(600);
            for (var times = 0; !IsCityFree; times++)
            {
                Assert.True(times < 12, $"{type}: locked at {Pages.currentPage} {Pages.GetCurrentPopup()} {string.Join(',', Pages.popupStack)}");
                GoBack();
                RunSteps(150);
            }
        }
        var serverPlayer = ServerPlayer;
        Assert.Equal((serverPlayer.playerWallet.sc, serverPlayer.playerWallet.hc, serverPlayer.playerWallet.GetAllMaterialsAmount()),
            (Player.playerWallet.sc, Player.playerWallet.hc, Player.playerWallet.GetAllMaterialsAmount()));
        var ids = serverPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray();
        Assert.Equal(ids.Distinct(), ids);
        Assert.Equal(ids, Items.Select(static item => item.playerItemId).Order());
    }

    void Act()
    {
        var size = World.Ui.ScreenSize;
        var anywhere = new Vector2(chance.NextSingle(), chance.NextSingle()) * size;
        if (chance.Next(14) == 0)
            GoBack();
        else if (chance.Next(4) == 0 && World.Scenes.FindAll<ItemCell>() is { Count: > 0 } cells)
            Drag(Pick(cells), anywhere - size / 2);
        else if (chance.Next(4) == 0)
            World.Tap(new(anywhere, 0));
        // presses a random button that lies within the screen
        else if (World.Scenes.FindAll<Button>().FindAll(button => button.Rect.WorldBounds.Centre is var position
            && position.X > 0 && position.Y > 0 && position.X < size.X && position.Y < size.Y)
            is { Count: > 0 } buttons)
            World.Tap(new(Pick(buttons).Rect.WorldBounds.Centre, 0));
    }
}
