namespace Bench;

/// <summary>What a day brings with features that nobody can play here yet. Whoever builds one deletes its line, and lets the players do the real thing.</summary>
static class Gifts
{
    static readonly Gift[] all =
    [
        new("ads") { Earnings = 0.5, Gems = 5 },
    ];

    sealed record Gift(string Feature)
    {
        /// <summary>Coins, in average auctions of the player's level.</summary>
        public double Earnings { get; init; }

        public int Gems { get; init; }
        public int Energy { get; init; }
        public int Glass { get; init; }
        public int Slabs { get; init; }
        public int Cement { get; init; }
        public int Gears { get; init; }
        public int Bricks { get; init; }
        public int Tools { get; init; }
    }

    /// <summary>Gives a player his share of a day, each part rounded up.</summary>
    public static void Bring(Life life, double share)
    {
        Give(CurrencyType.SC, static gift => gift.Earnings, life.Earnings);
        Give(CurrencyType.HC, static gift => gift.Gems);
        Give(CurrencyType.ENERGY, static gift => gift.Energy);
        Give(CurrencyType.GLASS, static gift => gift.Glass);
        Give(CurrencyType.SLAB, static gift => gift.Slabs);
        Give(CurrencyType.CEMENT, static gift => gift.Cement);
        Give(CurrencyType.GEAR, static gift => gift.Gears);
        Give(CurrencyType.BRICK, static gift => gift.Bricks);
        Give(CurrencyType.TOOL, static gift => gift.Tools);

        void Give(CurrencyType currency, Func<Gift, double> amount, double unit = 1) =>
            life.Player.AddToWallet(currency, (int)Math.Ceiling(share * all.Sum(amount) * unit));
    }
}
