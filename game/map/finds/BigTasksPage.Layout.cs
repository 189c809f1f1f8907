using Vantor.Notifications;
using Vantor.UI;

namespace Vantor.BigTasks;

partial class BigTasksPage
{
    const int Finds = 5, Tasks = 3;

    static readonly Vector2 unitSize = new(560, 98);

    static readonly TextStyle onWood = Theme.OnColour(22, Colour.FromHex("6B4526")) with { Wraps = false };

    public static UIPage Build(SceneObject place)
    {
        var home = place.Child("great finds").Filling();
        var page = home.Add<UIPage>();
        home.Add<BigTasksPage>(finds =>
        {
            finds.BuildTabs(home);
            finds.vault = VaultDoor.Build(home);
            finds.vault.Object.Pinned(new(0, 1), new(300), new(70, -62));
            var road = home.Row(null, Theme.Room, name: "road").Pinned(Vector2.Zero, new(480, FindDoor.Size), new(24, -8));
            finds.doors = [.. Enumerable.Range(0, Finds).Select(_ => FindDoor.Build(road))];
            finds.BuildTasks(home);
            page.transitions = [home.InParts()];
            page.onEnterPage.Add(finds.Fill);
            page.onExitPage.Add(finds.Close);
        });
        return page;
    }

    void BuildTabs(SceneObject home)
    {
        collectionTabGroup = home.Tabs([.. Containers.Get<SettingsMapGameplayPinsScriptable>().Data.Big5OnMap.Select(static pin => (pin.id, HelperCore.GetLocalizedCollection(pin.trackingId)))]);
        collectionTabGroup.onAwake = false;
        collectionTabGroup.onSelectTabChange.Add(ChangeCollectionTab);
        foreach (var tab in collectionTabGroup.tabs)
            NotificationWithNumberTriggerComponent.AddTo<BigTasksTabNotificationTrigger>(tab, badge => badge.pinId = tab.id);
        collectionTabGroup.Object.Pinned(new(0, 1), new(530, 46), new(14, 0));
        levels = [.. collectionTabGroup.tabs.Select(static tab =>
        {
            Half(tab.tabTexts[^1], 1);
            return Half(tab.lockedTab!.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = false }), 0);
        })];

        static Text Half(Text text, float upper)
        {
            text.Object.Pinned(new(0.5f, upper), new(236, 22), new(0, upper == 0 ? 4 : -2));
            return text;
        }
    }

    /// <summary>Places the item's card beside the vault while tasks fill the right half of the page, otherwise in that half.</summary>
    void PlaceCard(bool besideVault)
    {
        card.Object.Pinned(besideVault ? new(0, 1) : Vector2.One, ItemCards.CellSize, besideVault ? new(420, -138) : new(-207, -84));
        card.Object.LocalScale = new(besideVault ? 1 : 1.4f);
    }

    void BuildTasks(SceneObject home)
    {
        var side = home.Column(null, Theme.Space, name: "tasks").Pinned(Vector2.One, new(unitSize.X, 436), new(-10, 2));
        findName = side.Text("", onWood with { Size = 27 });
        findName.Object.Sized(height: 36);
        stateText = side.Text("", onWood with { Size = 18 });
        stateText.Object.Sized(height: 24);
        units = [.. Enumerable.Range(0, Tasks).Select(_ => BigTaskUnit.Build(side, unitSize))];
        level = LevelSheet.Build(home, unitSize);
        level.Object.Pinned(Vector2.One, unitSize, new(-10, -322));
        card = home.ItemCard();
        auctionButton = home.ActionButton(Style.Go, new LocalizedText(Texts.HubTasks, "take_me_there"), GoToAuction, 300, 64).OnEnter();
        auctionButton.Object.Pinned(Vector2.One, new(300, 64), new(-140, -330));
        collectionButton = home.ActionButton(Style.See, new LocalizedText(Texts.Map, "great_find_place"), GoToCollections, 300, 64).OnEnter();
        collectionButton.Object.Pinned(Vector2.One, new(300, 64), new(-140, -330));
    }
}
