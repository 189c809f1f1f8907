using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Taps and drags at random in each workshop. No item or price may count twice.</summary>
public sealed class RandomWorkshopTapsTests : WorkshopJourneyTest
{
    const int ActionCount = 90;

    readonly Random random = new(5);

    T PickRandom<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    [Fact]
    public void Random_actions_in_workshops_never_duplicate_items_or_lock_the_game()
    {
        StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        foreach (var type in (BuildingType[])[BuildingType.CLEANING, BuildingType.REPAIRSHOP,
            BuildingType.COLLEGE, BuildingType.DISMANTLE, BuildingType.ASSEMBLE])
        {
            for (var acts = 0; acts < ActionCount; acts++)
            {
                if (IsCityIdle)
                {
                    HelperCity.GoDirectlyTo(type, true, true);
                    RunUntil(static () => !IsCityIdle);
                    RunSteps(90);
                }
                PerformRandomAction();
                RunSteps(PickRandom([1, 10, 30, 90]));
            }
            // waits until all animations have ended, and returns to the city
            RunSteps(600);
            for (var times = 0; !IsCityIdle; times++)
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
        Assert.Equal(ids, StoredItems.Select(static item => item.playerItemId).Order());
    }

    void PerformRandomAction()
    {
        var size = World.Ui.ScreenSizeInPixels;
        var anywhere = new Vector2(random.NextSingle(), random.NextSingle()) * size;
        if (random.Next(14) == 0)
            GoBack();
        else if (random.Next(4) == 0 && World.Scenes.FindAll<ItemCell>() is { Count: > 0 } cells)
            Drag(PickRandom(cells), anywhere - size / 2);
        else if (random.Next(4) == 0)
            World.Tap(new(anywhere, 0));
        // presses a random button that lies within the screen
        else if (World.Scenes.FindAll<Button>().FindAll(button => button.Rect.WorldBounds.Centre is var position
            && position.X > 0 && position.Y > 0 && position.X < size.X && position.Y < size.Y)
            is { Count: > 0 } buttons)
            World.Tap(new(PickRandom(buttons).Rect.WorldBounds.Centre, 0));
    }
}
