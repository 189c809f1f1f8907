namespace Vantor.Server;

/// <summary>"player/apply-skin" and "player/remove-skin": what the player's buildings, rooms and town wear.</summary>
public sealed class SkinFamily : Family
{
    readonly Settings settings;

    public SkinFamily(Settings settings)
    {
        this.settings = settings;
        Post<SkinRequest>(EndpointType.PostApplySkin, Apply);
        Post<SkinRequest>(EndpointType.PostRemoveSkin, Remove);
    }

    /// <summary>A place wears one skin, and the same skin may be worn in several places.</summary>
    GameResponseBase Apply(Player player, SkinRequest request, DateTime now)
    {
        var skin = FindPlace(player, request);
        var skins = player.Get<PlayerSkinsData>();
        Refusal.Unless(skins.GetUnlockedSkinById(skin.id) is not null, "The player doesn't own this skin");
        skins.Wear(skin.type, request.placement, skin.id);
        return new() { playerSkins = skins };
    }

    GameResponseBase Remove(Player player, SkinRequest request, DateTime now)
    {
        var skin = FindPlace(player, request);
        var skins = player.Get<PlayerSkinsData>();
        skins.RemoveLocalSkin(skin.type, request.placement, skin.id);
        return new() { playerSkins = skins };
    }

    /// <summary>The skin that is asked for, if the place is one of the player's that it suits.</summary>
    SettingsSkinData FindPlace(Player player, SkinRequest request)
    {
        var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(request.skinConfigId) ?? throw Refusal.NotFound("There is no such skin");
        Refusal.Unless(OwnPlaces(player, skin.type).Any(place => SkinPlacementData.IdOf(skin.type, skin.subType, place) == request.placement), "The player has no such place for this skin");
        return skin;
    }

    /// <summary>What tells apart the player's places of one kind.</summary>
    IEnumerable<string> OwnPlaces(Player player, SkinType type) => type switch
    {
        SkinType.CITY => [""],
        SkinType.INTERN_GALLERY => player.Get<PlayerGallery>().Open(player, null, settings).rooms.Where(static room => room.bought).Select(static room => $"room{room.roomNumber}"),
        _ => player.City.buildingsData.Where(building => building.buildingType.ToString() == type.ToString()).Select(static building => building.playerBuildingId),
    };
}
