using System.Buffers.Text;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Creates and checks the short-lived tokens that identify players. They are signed with the server's secret key.</summary>
public sealed class TokenService(byte[] key)
{
    public static readonly TimeSpan TokenLifetime = TimeSpan.FromHours(1);

    /// <summary>Returns a new token: the player's id, the time when the token expires, and a signature, separated by dots.</summary>
    public string CreateToken(string playerId, DateTime now)
    {
        var expiryTime = now + TokenLifetime;
        var signedPart = $"{playerId}.{expiryTime.Ticks}";
        return $"{signedPart}.{Sign(signedPart)}";
    }

    /// <summary>Returns the id of the player in a token; null if the token is forged or has expired.</summary>
    public string? FindPlayerId(string token, DateTime now)
    {
        var lastDot = token.LastIndexOf('.');
        if (lastDot < 0)
            return null;

        var signedPart = token[..lastDot];
        var signature = token[(lastDot + 1)..];
        // takes equally long for each wrong signature, so that the time doesn't help to forge the right one
        var isGenuine = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(signedPart)), Encoding.UTF8.GetBytes(signature));
        if (!isGenuine)
            return null;

        var values = signedPart.Split('.');
        var playerId = values[0];
        var expiryTime = new DateTime(long.Parse(values[1]), DateTimeKind.Utc);
        return expiryTime > now ? playerId : null;
    }

    string Sign(string text) => Base64Url.EncodeToString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text)));
}
