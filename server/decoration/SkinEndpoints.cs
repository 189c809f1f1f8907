namespace Vantor.Server;

/// <summary>Handles "player/apply-skin" and "player/remove-skin" requests, for skins on buildings, gallery rooms and the city.</summary>
public sealed class SkinEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public SkinEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<ApplyOrRemoveSkinRequest>(EndpointType.PostApplySkin, ApplySkin);
        MapPost<ApplyOrRemoveSkinRequest>(EndpointType.PostRemoveSkin, RemoveSkin);
    }

    /// <summary>Applies a skin to a place, such as a building. A place has at most one skin. The same skin can be used in several places.</summary>
    GameResponseBase ApplySkin(Player player, ApplyOrRemoveSkinRequest request, DateTime now)
    {
        var skin = GetSkinForPlace(player, request);
        var skins = player.Get<PlayerSkinsData>();
        ApiException.ThrowUnless(skins.GetUnlockedSkinById(skin.id) is not null, "The player doesn't own this skin");

        skins.ReplaceSkin(skin.type, request.placement, skin.id);
        return new() { playerSkins = skins };
    }

    GameResponseBase RemoveSkin(Player player, ApplyOrRemoveSkinRequest request, DateTime now)
    {
        var skin = GetSkinForPlace(player, request);
        var skins = player.Get<PlayerSkinsData>();
        skins.RemoveLocalSkin(skin.type, request.placement, skin.id);
        return new() { playerSkins = skins };
    }

    /// <summary>Returns the requested skin. Throws <see cref="ApiException"/> if the player doesn't own the place for the skin, or if the skin can't be used
    /// there.</summary>
    SettingsSkinData GetSkinForPlace(Player player, ApplyOrRemoveSkinRequest request)
    {
        var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(request.skinConfigId) ?? throw ApiException.NotFound("There is no such skin");
        var possiblePlacements = GetOwnPlaceIds(player, skin.type).Select(place => SkinPlacementData.CreatePlacementId(skin.type, skin.subType, place));
        ApiException.ThrowUnless(possiblePlacements.Contains(request.placement), "The player has no such place for this skin");
        return skin;
    }

    /// <summary>Returns the ids of the player's places that can have skins of this type.</summary>
    IEnumerable<string> GetOwnPlaceIds(Player player, SkinType type)
    {
        switch (type)
        {
            case SkinType.CITY:
                return [""];
            case SkinType.INTERN_GALLERY:
                var gallery = player.Get<GalleryRecord>().GetGalleryWithNetworth(player, building: null, settings);
                return gallery.rooms.Where(static room => room.bought).Select(static room => $"room{room.roomNumber}");
            default:
                // the types of skins for buildings have the same names as the types of these buildings
                var buildings = player.City.buildingsData.Where(building => building.buildingType.ToString() == type.ToString());
                return buildings.Select(static building => building.playerBuildingId);
        }
    }
}
