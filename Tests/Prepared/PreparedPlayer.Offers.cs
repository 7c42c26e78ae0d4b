/*
 * Sets the offers' quiet time to the largest value while a new save is prepared, unless HasOffers
 * is set.
 */
using Larkmoor.Models;

namespace Larkmoor.Prepared;

/// <content>Offers open by themselves.</content>
public sealed partial record PreparedPlayer
{
    public bool HasOffers { get; init; }

    [Preparation]
    private void KeepOffersAway()
    {
        if (!HasOffers) Get<SmartOffersModel>(SmartOffersModel.Path).Data.QuietUntil = long.MaxValue;
    }
}
