using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>A popup that shows the league items of another player.</summary>
public sealed class PlayerItemsLeaguePopup : Component
{
    const float Width = 1040, SlotSize = 150;

    readonly List<(Image Picture, Text Name, Text Score)> slots = [];
    PlayerLeagueRankingItemView playerLeagueRankingItemView = null!;
    Image person = null!;

    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("finds of a player").FillParent();
        var view = root.Add<PlayerItemsLeaguePopup>();
        var page = root.Dialog(GetText("finds_of_player"), view.Fill, Width, LeaguePopups.ClosePopup).AsPage(LeaguePages.PlayerItems);
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    void Fill(SceneObject body)
    {
        var stage = body.Child("stage").SetSize(height: 300);
        stage.AddBackground(new BoxStyle { Fill = Colour.FromHex("24406A"), FillBelow = Colour.FromHex("3A5F94"), Radius = 18 });
        stage.Add<Mask>();
        person = stage.Picture(null, 236);
        person.Object.PinAt(new(0, 0), new(236), new(-26, -16));
        for (var number = 0; number < LeagueHall.PlinthCount; number++)
        {
            var slot = stage.Child($"plinth {number + 1}").PinAt(new(0, 0), new(SlotSize, 292), new(188 + number * (SlotSize + 3), 0));
            slot.Picture(Icons.Portrait("pedestal"), 140).Object.PinAt(new(0.5f, 0), new(140), new(0, 16));
            var picture = slot.Picture(null, 124);
            picture.Object.PinAt(new(0.5f, 0), new(124), new(0, 108));
            var name = slot.Text("", Theme.TextOnPicture with { Size = 15, MinSize = 9, Wraps = true });
            name.Object.PinAt(new(0.5f, 1), new(SlotSize - 8, 42), new(0, -8));
            var score = slot.Text("", Theme.TextOnGlass with { Size = 17 });
            score.Object.PinAt(new(0.5f, 0), new(SlotSize, 26), new(0, 4));
            slots.Add((picture, name, score));
        }
        playerLeagueRankingItemView = PlayerLeagueRankingItemView.Build(body.Child("line").SetSize(height: PlayerLeagueRankingItemView.Height + 6));
        playerLeagueRankingItemView.Object.PinAt(new(0.5f), new(690, PlayerLeagueRankingItemView.Height));
        playerLeagueRankingItemView.Object.Find("finds")!.SetActive(false);
    }

    void OnEnterPage()
    {
        if (League.selectedPlayerRanking is not { } entry)
            return;
        playerLeagueRankingItemView.UpdateContent(entry);
        person.Picture = Icons.Portrait($"player_character{entry.playerInfo.avatarIndex}-happy-half");
        for (var number = 1; number <= slots.Count; number++)
        {
            var (picture, name, score) = slots[number - 1];
            var item = entry.GetSlot(number)?.item;
            picture.Object.SetActive(item is not null);
            picture.Picture = item is null ? null : Icons.Portrait(item.itemConfigId);
            name.Content = item is null ? "" : item.GetItemName();
            score.Content = item is null ? "" : $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {League.CalculateItemNetworth(item):N0}{(League.ItemHasBonus(item) ? " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.UP) : "")}";
        }
    }
}
