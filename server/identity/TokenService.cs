using System.Buffers.Text;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Creates and checks the short-lived tokens that identify players. They are signed with the server's secret key.</summary>
public sealed class TokenService(byte[] key)
{
    public static readonly TimeSpan TokenLifetime = TimeSpan.FromHours(1);

    public string CreateToken(string playerId, DateTime now)
    {
        var claim = $"{playerId}.{(now + TokenLifetime).Ticks}";
        return $"{claim}.{Sign(claim)}";
    }

    /// <summary>Returns the id of the player in a token; null if the token is forged or has expired.</summary>
    public string? FindPlayerId(string token, DateTime now)
    {
        var end = token.LastIndexOf('.');
        if (end < 0 || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(token[..end])), Encoding.UTF8.GetBytes(token[(end + 1)..])))
            return null;

        var claim = token[..end].Split('.');
        return new DateTime(long.Parse(claim[1]), DateTimeKind.Utc) > now ? claim[0] : null;
    }

    string Sign(string claim) => Base64Url.EncodeToString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(claim)));
}
