namespace Vantor;

/// <summary>What is heard in a season's house.</summary>
static class SeasonSounds
{
    public static readonly SoundName Chain = "season_chain", Lamp = "season_lamp", Gift = "season_gift", Shutter = "season_shutter", Stamp = "season_stamp", Door = "season_door", Cord = "season_cord";
}
